#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/object/Routine.h"
#include "engine/reflect/States.h"
#include "framework/core/scene/Attribute.h"
#include "framework/core/state/Mode.h"
#include "framework/core/state/Singleton.h"
#include "framework/net/time/UnixTime.h"

namespace Ivra {
enum class StageQuality : int32_t { Low = -1, High = 1 };
enum class EffectQuality : int32_t { Low = -1, High = 1 };
enum class ResolutionLevel : int32_t { Lowest = -2, Low = -1, Normal = 0, High = 1 };
enum class RoomLevel : int32_t { BEGIN_ROOM, MIDDLE_ROOM, HIGH_ROOM, LUKMAX_ROOM };
}  // namespace Ivra

namespace Ivra::Util {

namespace WordDictionary {
class WordDictionaryManager;
}
class Encrypter;
class IDataRepository;

// The application's first object, alive for the whole run. It names the servers, starts the scene manager and opens the
// scene "Boot"; after that it is where everyone finds the data store, the account and the player's options.
class Context : public ZLKIT::Common::Singleton<Context> {
public:
    STATES(State, None, Init, Load, Term)
    enum class CameraID { Default, FX, BG };

    // The data store; made at the first use, and anew after DeleteRepository.
    static IDataRepository& data();
    static void DeleteRepository();
    // The word dictionaries; made at the first use.
    static WordDictionary::WordDictionaryManager& GetWordDictionaryManager();
    static void DisposeWordDictionaryManager();
    // Deletes the dictionary files, too, whether or not a manager was made in this run.
    static void DisposeWordDictionaryManagerAndDeleteFile();

    std::vector<Engine::Ref<Engine::Camera>> camera;  // by CameraID
    const std::vector<Engine::Ref<Engine::Camera>>& getCamera() const { return camera; }
    // Where the servers' addresses are asked for, unless the program's caller has already named a server.
    std::string rootServer;
    // Seals the calls before the login; the server has the same.
    std::string requestKey;
    std::string sealText;  // completes the seal of every call; the server has the same
    // The client's part of the secret behind secure ids; the server has the same.
    std::string secureSalt;
    std::string termsPage;  // the terms of use: a path on that server
    // Small pictures that lists show by the hundred, and what they are drawn with: at hand without any loading.
    std::vector<Engine::SpriteAsset> spriteAtlasList;
    Engine::MaterialAsset matColorpack;
    RECORD(Context, camera, rootServer, requestKey, sealText, secureSalt, termsPage, spriteAtlasList, matColorpack)

    // Nothing when the picture isn't among them. The name may end in ".png".
    Engine::SpriteAsset getPackSprite(std::string path) const;
    const Engine::MaterialAsset& getPackMaterial() const { return matColorpack; }

    // The account. Writing an empty text deletes the value; all of it is on disk when the call returns. What a login
    // needs (account, uuid, transfer password) lies in the secret store; what older versions kept in the settings moves
    // there at the first read. The account's id is as good as a password: reports and web addresses name the player by
    // UserId.
    static std::string Account();
    static void SetAccount(const std::string& account);
    static std::string Uuid();
    static void SetUuid(const std::string& uuid);
    static std::string TransferPassword();
    static void SetTransferPassword(const std::string& password);
    static std::string TransferId();
    static void SetTransferId(const std::string& id);
    static std::string UserId();
    static void SetUserId(const std::string& id);
    static std::string UserName();
    static void SetUserName(const std::string& name);
    static std::string ClientUserPolicyVersion();
    static void SetClientUserPolicyVersion(const std::string& version);
    static bool IsRedistAge();
    static void SetIsRedistAge(bool isRegistered);
    static bool IsPurchased();
    static void SetIsPurchased(bool isPurchased);
    // Whether the information dialogs are to stay away for today; from the second question of a run on, always true.
    static bool IsInfoNomoreToday();
    static void SetIsInfoNomoreToday(bool isNoMore);

    // "Ja" or "En".
    static std::string Language();
    static void SetLanguage(const std::string& language);
    static int32_t LanguageServerCode() { return Language() == "En" ? 1 : 0; }
    static int32_t LanguageAssetBundleCode() { return LanguageServerCode(); }
    static ZLKIT::Common::Time::TimeLocale TimeLocal();
    static int32_t GetPlatform() { return 2; }
    // The game server's address; empty until the root server has told it.
    static std::string ServerUrl();

    // The player's options; read from the settings at login (see PrefsManager).
    static inline bool EnemyAnimation = false, RecommendEnemyAnimation = false;
    static inline bool PlayerAnimation = false, RecommendPlayerAnimation = false;
    static inline bool CutinAnimation = false, RecommendCutinAnimation = false;
    static inline Ivra::StageQuality StageQuality{}, RecommendStageQuality{};
    static inline Ivra::EffectQuality EffectQuality{}, RecommendEffectQuality{};
    static inline bool MapEffects = false, BtlHint = false, BtlMsgReplay = false, QuestConfrom = false;
    static inline bool DefeatRetry = false, BringupPowerUpSkip = false;
    static inline bool VibMultiTurnStart = false, VibMultiRoomJoin = false;

    static inline Engine::Ref<ZLKIT::Scene::ITransition> default_transition;
    static inline bool roomLevelConditions[4] = {};  // by RoomLevel: the filter of the quest room list
    static inline bool roomWeakConditions = false;
    static inline bool isNetworkOutline = false;  // which of its two addresses the developers' capture tool sends to
    static inline Engine::Vector2 screen;         // the device's own size; x is the shorter side
    static inline ResolutionLevel GameResolution = ResolutionLevel::Normal;
    static inline bool IsFirst = false;  // the home banner was shown in this run
    // Encrypts what is stored of the running quest, with the key that the server gave for it.
    static inline std::shared_ptr<Encrypter> encrypter;
    static inline bool AcceptGuildChat = false;
    static bool GetAcceptGuildChat() { return AcceptGuildChat; }
    static void SetAcceptGuildChat(bool status) { AcceptGuildChat = status; }
    static inline bool enableQuit = true;  // whether the back key may offer to quit
    static bool isLowMemMachine() { return false; }

    // The cards whose icons the hub loads ahead. An empty list leaves them as they are.
    static void updateReadCardList(const std::vector<int32_t>& cardList);
    static const std::vector<int32_t>& GetLoadCardBaseIds() { return load_card_base_ids; }

    // Asks whether to quit; `callBack` gets the button's index.
    static void ApplicationQuit(std::function<void(int32_t)> callBack);
    // Replaces the boot texts by the full table from the asset bundles. One of the two is called; after a failure the
    // texts are as they were.
    void TextInitialize(std::function<void()> onSuccess, std::function<void()> onFailure);
    // Keeps a view clear of notches and round corners. Screens here have none.
    static void ApplySafeArea(Engine::Transform* panel, std::function<void()> onApplyEnd = {}) {}
    // Routines for the caller to start: call back after some frames, or seconds of game time.
    static Engine::Routine DelayFrame(int32_t flameCount, std::function<void()> callback);
    static Engine::Routine DelayTime(float delay, std::function<void()> callback);

    // Why there is no location.
    enum class LocationFailType : int32_t { DisabledByUser, TimedOut, StatusFaild };
    // Finds out where the device is, for rooms among players nearby. A routine for the caller to start; it calls one of
    // the two, once, within a minute. The place goes to ScreenServices::storeLocation.
    static Engine::Routine LocationServiceStart(std::function<void()> callbackSuccess,
                                                std::function<void(LocationFailType)> callbackFailed);
    static void OpenNoLocationDialog(LocationFailType type, std::function<void()> callback);

protected:
    void OnSingletonAwake() override;
    void OnSingletonDestroy() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Init_Init();
    void Load_Init();
    void Term_Init();
    static void OnLowMemory();

    static inline std::vector<int32_t> load_card_base_ids;
    static inline bool isInfoView = false;

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
};

}  // namespace Ivra::Util
