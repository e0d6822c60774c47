#pragma once

#include <vorbis/vorbisfile.h>

#include <memory>
#include <vector>

#include "assets/sound/Mixer.h"

namespace ZLKIT::Audio {

// One sound while the mixer plays it: decodes, changes the pitch, fades. Belongs to the thread that mixes.
class SoundStream {
public:
    explicit SoundStream(std::shared_ptr<PlayingSound> sound);
    ~SoundStream();
    SoundStream(const SoundStream&) = delete;
    SoundStream& operator=(const SoundStream&) = delete;

    // Adds the next samples at the given volume. False when the sound has ended.
    bool Mix(float* samples, int frames, float volume);
    int Category() const { return sound_->category; }

private:
    struct Frame {
        float left = 0, right = 0;
    };

    bool Open();
    // Makes the next decoded frame the current one. False at the end.
    bool Advance();
    bool Decode();
    // The fade's volume for the next frame.
    float StepFade();

    static size_t ReadWave(void* into, size_t size, size_t count, void* stream);
    static int SeekWave(void* stream, ogg_int64_t offset, int whence);
    static long TellWave(void* stream);

    const std::shared_ptr<PlayingSound> sound_;
    OggVorbis_File file_{};
    bool isOpen_ = false;
    size_t at_ = 0;  // in the packed bytes

    std::vector<Frame> decoded_;
    size_t next_ = 0;  // in decoded_
    Frame current_, following_;
    double between_ = 1;  // how far the next sample lies from the current to the following frame
    double rate_ = 1;     // frames of the sound for one of the device

    float volume_ = -1;  // of the last sample; a new one is reached within one call
    float fade_ = 1, fadeStep_ = 0;
    bool isEnding_ = false;
    int waiting_ = 0;  // frames before the sound begins
};

}  // namespace ZLKIT::Audio
