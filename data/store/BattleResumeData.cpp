#include "data/store/BattleResumeData.h"

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/Encrypter.h"
#include "data/util/StoredPrefs.h"
#include "engine/base/Settings.h"
#include "engine/reflect/Json.h"
#include "framework/net/json/Records.h"

namespace Ivra::Util {

using Scenes::Setting::PrefsManager;
using ZLKIT::Common::Json::Reader;
using ZLKIT::Common::Json::RecordReader;

namespace {

constexpr const char* kKey = PrefsManager::BattleResume::RESUME_DATA;

}  // namespace

void BattleResumeData::SaveData(int32_t state, const std::map<int32_t, int32_t>& usedWordIdList) {
    if (isResumeProcess) return;
    dataJson_.clear();
    saveData_.emplace();
    saveData_->state = state;
    for (const auto& [wordId, count] : usedWordIdList) {
        saveData_->usedWords.push_back(wordId);
        saveData_->usedWordsCount.push_back(count);
    }
    if (describeBattle) describeBattle(*saveData_);
    EncryptereData();
    SavePrefs();
}

void BattleResumeData::CheckWordSkip() {
    if (isResumeProcess || !saveData_) return;
    saveData_->isCheckWordSkip = true;
    EncryptereData();
    SavePrefs();
}

void BattleResumeData::SealAnew() {
    dataJson_.clear();
    Engine::Settings::Delete(kKey);
    if (saveData_) EncryptereData();
    SavePrefs();
}

void BattleResumeData::EncryptereData() {
    if (Context::encrypter) dataJson_ = Context::encrypter->Encrypt(Engine::ToJson(*saveData_));
}

void BattleResumeData::SavePrefs() {
    if (isResumeProcess || dataJson_.empty()) return;
    Engine::Settings::SetString(kKey, dataJson_);
    dataJson_.clear();
}

// All of the snapshot or nothing.
bool BattleResumeData::Restore(const std::string& json) {
    try {
        Reader reader(json);
        ResumeData restored;
        RecordReader(reader, RecordReader::Null::IsNoValue).ReadValue(&restored, Engine::TypeOf<ResumeData>());
        if (reader.IsError) return false;
        data = std::move(restored);
        return true;
    } catch (const ZLKIT::Common::Json::Error&) {
        return false;
    }
}

void BattleResumeData::RestorePrefs() {
    isResumeProcess = true;
    const std::string stored = Engine::Settings::GetString(kKey);
    if (!stored.empty() && !Restore(Context::encrypter ? Context::encrypter->Decrypt(stored) : "")) {
        StoredPrefsUtils::ReportDamaged(kKey);
    }
    Context::data().BattleLogRepository().Load();
}

}  // namespace Ivra::Util
