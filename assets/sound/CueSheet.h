#pragma once

#include <memory>
#include <string>
#include <vector>

#include "assets/sound/AudioManager.h"

namespace ZLKIT::Audio::Sound {

// One cue sheet with its holders: the first Load registers it, the last Release takes it away. It knows where the files
// of a sheet lie: delivered with the client, or in downloaded bundles.
class CueSheet : public std::enable_shared_from_this<CueSheet> {
public:
    // The sound files that were delivered with the client ("common.acb"); keeps the earlier list without a new one.
    static void Initialize(const std::vector<std::string>* builtinAssets);
    static bool IsBuiltin(const std::string& filename);
    static std::string BuiltinPath(const std::string& filename);

    // The record of the sheet with one more reference, whether or not its files are there.
    static std::shared_ptr<CueSheet> Load(const std::string& cueSheetName, bool isUseAwb);

    void AddRef() { ++_referenceCount; }
    void Release();
    void Dispose() { Release(); }

    void AddCueSheet(const std::string& cueSheetName, const std::string& acbPath, const std::string& awbPath);
    void RemoveCueSheet();

    std::string GetName() const { return _cueSheet ? _cueSheet->name : ""; }
    std::shared_ptr<const Bank> GetAcb() const { return _cueSheet ? _cueSheet->bank : nullptr; }

    // Whether a registered sheet has the cue.
    static bool IsExist(const std::string& cueSheetName, const std::string& cueName);
    static bool IsExist(const std::string& cueSheetName, int cueId);

private:
    int _referenceCount = 1;
    std::shared_ptr<Sheet> _cueSheet;
};

}  // namespace ZLKIT::Audio::Sound
