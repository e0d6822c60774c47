/*
 * Finds the files of cue sheets and shares the registered ones by name. Load hands out the record
 * in the table or makes one and registers its sheet with Manager; each Load needs one Release. At
 * zero the record leaves the table and gives its sheet back. However many references a record has,
 * Manager counts it as a single holder.
 */
#include "assets/sound/CueSheet.h"

#include <algorithm>
#include <map>

#include "assets/bundles/Manager.h"
#include "engine/base/Files.h"

namespace ZLKIT::Audio::Sound {

namespace {

std::vector<std::string> builtin;
std::map<std::string, std::shared_ptr<CueSheet>> loaded;  // those that are registered

// Empty when no bundle has the file.
std::string DownloadedPath(const std::string& filename) {
    const Ab::DataPtr data = Ab::Manager::GetData(filename);
    return data && Ab::Manager::Exists(data) ? data->StorageFullPath() : "";
}

}  // namespace

void CueSheet::Initialize(const std::vector<std::string>* builtinAssets) {
    if (builtinAssets) builtin = *builtinAssets;
}

bool CueSheet::IsBuiltin(const std::string& filename) {
    return !filename.empty() && std::find(builtin.begin(), builtin.end(), filename) != builtin.end();
}

std::string CueSheet::BuiltinPath(const std::string& filename) {
    return (Engine::Files::ContentFolder() / "sounds" / filename).string();
}

std::shared_ptr<CueSheet> CueSheet::Load(const std::string& cueSheetName, bool isUseAwb) {
    const auto found = loaded.find(cueSheetName);
    // After Manager::RemoveSheet the table still has the old record. The comparison fails then,
    // and a new record takes its place once its sheet is registered.
    if (found != loaded.end() && found->second->_cueSheet == Manager::GetSheet(cueSheetName)) {
        found->second->AddRef();
        return found->second;
    }
    const std::string bank = cueSheetName + ".acb", waves = cueSheetName + ".awb";
    // The bank decides for both files: the waves are looked for in the same place.
    const auto path = IsBuiltin(bank) ? &BuiltinPath : &DownloadedPath;
    auto sheet = std::make_shared<CueSheet>();
    sheet->AddCueSheet(cueSheetName, path(bank), isUseAwb ? path(waves) : "");
    // Without a bank the record has no sheet and an empty name. It isn't in the table either, so
    // the next Load tries the files again.
    return sheet;
}

void CueSheet::Release() {
    if (--_referenceCount == 0) RemoveCueSheet();
}

void CueSheet::AddCueSheet(const std::string& cueSheetName, const std::string& acbPath, const std::string& awbPath) {
    if (!Manager::IsInitialized()) return;
    // A sheet that another part of the game has registered is shared as it is.
    const bool isRegistered = Manager::GetSheet(cueSheetName) != nullptr;
    // A null bank is enough for a registered sheet, since AddSheet only adds a holder; the files
    // aren't read again.
    _cueSheet = Manager::AddSheet(cueSheetName, isRegistered ? nullptr : Bank::Open(cueSheetName, acbPath, awbPath));
    // shared_from_this needs a shared_ptr that owns the record already, which make_shared in Load
    // provides.
    if (_cueSheet) loaded[_cueSheet->name] = shared_from_this();
}

void CueSheet::RemoveCueSheet() {
    if (!_cueSheet) return;
    const auto self = shared_from_this();  // the table may hold the last reference
    const auto found = loaded.find(_cueSheet->name);
    // A newer record may have taken over the name, and its entry has to stay.
    if (found != loaded.end() && found->second == self) loaded.erase(found);
    Manager::ReleaseSheet(_cueSheet);
    // With no sheet left, a further call returns at the top and can't give the hold back twice.
    _cueSheet = nullptr;
}

bool CueSheet::IsExist(const std::string& cueSheetName, const std::string& cueName) {
    const auto sheet = cueName.empty() ? nullptr : Manager::GetSheet(cueSheetName);
    return sheet && sheet->bank->Find(cueName);
}

bool CueSheet::IsExist(const std::string& cueSheetName, int cueId) {
    // A negative id counts as no cue, like an empty name above.
    const auto sheet = cueId < 0 ? nullptr : Manager::GetSheet(cueSheetName);
    return sheet && sheet->bank->Find(cueId);
}

}  // namespace ZLKIT::Audio::Sound
