#pragma once

#include <memory>
#include <string>
#include <vector>

namespace ZLKIT::Audio {

// One sound of a sheet, as Ogg Vorbis.
struct Cue {
    int id = 0;
    std::string name;
    bool isLooping = false;
    std::shared_ptr<const std::string> wave;
    float seconds = 0;  // how long it sounds once
};

// The cues of one sheet. A bank is an archive: "cues.json" tells each cue's id, name and file. The files lie beside it
// or in a second archive, the wave bank, which music has.
class Bank {
public:
    // Nothing when a file is missing or damaged. A file that was delivered with the client may lie unpacked in the
    // folder "sounds" instead, whose one cues.json tells the cues of all sheets. Called on any thread.
    static std::shared_ptr<const Bank> Open(const std::string& sheet, const std::string& bankPath,
                                            const std::string& wavePath);

    const std::vector<Cue>& Cues() const { return cues_; }
    const Cue* Find(int id) const;
    const Cue* Find(const std::string& name) const;

private:
    std::vector<Cue> cues_;
};

}  // namespace ZLKIT::Audio
