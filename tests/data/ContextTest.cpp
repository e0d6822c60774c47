/*
 * Checks what the client keeps for its whole run: account values, language, scenes, device
 * services and the data store. Much of this is static, so the fixture clears services, the
 * permission flag and scene objects after each test. Where a value has to survive on disk, a
 * Restart stands between writing and reading. Lambdas in PlatformServices::current and
 * ScreenServices::current take the place of the device and record what was called. Frames and
 * routines move on by explicit steps.
 */
#include "data/context/Context.h"

#include "data/context/PlatformServices.h"
#include "data/context/ScreenServices.h"
#include "data/context/TapEffect.h"
#include "data/store/IDataRepository.h"
#include "data/util/Encrypter.h"
#include "data/util/IvraCommon.h"
#include "data/util/RuntimePermissionHelper.h"
#include "data/util/SceneReserver.h"
#include "engine/assets/Resources.h"
#include "engine/input/Input.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/http/Manager.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "tests/data/Sandbox.h"
#include "words/dictionary/WordDictionaryManager.h"

using Engine::SceneObject;
using Engine::SecretStore;
using Engine::Settings;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace Ivra::Util {
namespace {

// othersRoots is filled before the constructor's body runs, so whatever Initialize may put into
// the scene counts as the test's own and is removed with it.
class ContextTest : public Sandbox {
protected:
    ContextTest() { ZLKIT::Text::Manager::Initialize(""); }
    ~ContextTest() override {
        // The lambdas in here capture locals of the test by reference and would dangle once it is
        // over.
        PlatformServices::current = {};
        ScreenServices::current = {};
        RuntimePermissionHelper::isException_ = false;
        for (const Engine::Transform* root : SceneObject::Roots()) {
            if (std::ranges::find(othersRoots, root) == othersRoots.end()) SceneObject::Destroy(root->gameObject);
        }
        // Lets the destruction finish while the text manager is still there.
        Step();
        ZLKIT::Text::Manager::Terminate();
    }
    const std::vector<Engine::Transform*> othersRoots = SceneObject::Roots();
    std::string SettingsFile() const {
        // value() throws if there is nothing to read, so a missing file can't pass for one without
        // secrets.
        return Engine::Files::ReadWhole(Engine::Files::DataFolder() / "settings.json").value();
    }
};

TEST_F(ContextTest, SecretsOfOlderVersionsLeaveTheSettings) {
    Settings::SetString("account", "a-1");
    Settings::SetString("uuid", "u-1");
    Settings::SetString("transfer_password", "p-1");
    Settings::SetString("transfer_id", "t-1");
    // Puts the plain values on disk, so that the getters meet, after the restart, what an old
    // version leaves behind.
    Settings::Flush();
    Restart();
    EXPECT_EQ(Context::Account(), "a-1");
    EXPECT_EQ(Context::Uuid(), "u-1");
    EXPECT_EQ(Context::TransferPassword(), "p-1");
    EXPECT_EQ(Context::TransferId(), "t-1");
    for (const char* secret : {"a-1", "u-1", "p-1"}) EXPECT_THAT(SettingsFile(), Not(HasSubstr(secret)));
    Restart();
    EXPECT_EQ(Context::Account(), "a-1");

    // What an old version writes afterwards is older than the store.
    Settings::SetString("account", "a-0");
    // The getter itself clears the stale entry, so it has to run before Has is asked.
    EXPECT_EQ(Context::Account(), "a-1");
    EXPECT_FALSE(Settings::Has("account"));
}

TEST_F(ContextTest, AccountValuesAreOnDiskAtOnceAndEmptyOnesGone) {
    struct Value {
        std::string (*get)();
        void (*set)(const std::string&);
    };
    for (const Value& value : {Value{&Context::Account, &Context::SetAccount},
                               {&Context::Uuid, &Context::SetUuid},
                               {&Context::TransferPassword, &Context::SetTransferPassword},
                               {&Context::TransferId, &Context::SetTransferId},
                               {&Context::UserId, &Context::SetUserId},
                               {&Context::UserName, &Context::SetUserName},
                               {&Context::ClientUserPolicyVersion, &Context::SetClientUserPolicyVersion}}) {
        value.set("値");
        // No flush comes in between, so the setter has to have written by itself. The text is not
        // ASCII, which tests its encoding on the way to disk and back.
        Restart();
        EXPECT_EQ(value.get(), "値");
        value.set("");
        Restart();
        EXPECT_EQ(value.get(), "");
    }
}

TEST_F(ContextTest, CrashReportsNameThePublicIdOnly) {
    // Both callbacks write into one list, so its order and length show every report. Account and
    // uuid leave no trace, and neither does clearing the user id.
    std::vector<std::string> reported;
    const auto report = [&reported](const std::string& text) { reported.push_back(text); };
    PlatformServices::current.setCrashReportUserId = report;
    PlatformServices::current.setCrashReportUserName = report;
    Context::SetAccount("secret");
    Context::SetUuid("secret");
    Context::SetUserId("42");
    Context::SetUserId("");
    Context::SetUserName("おり");
    EXPECT_THAT(reported, ElementsAre("42", "おり"));
}

TEST_F(ContextTest, TheFirstFrameOpensTheBootScene) {
    // Registered before the first step, as the manager needs the class under its full name to open
    // the scene called Boot.
    ZLKIT::Scene::SceneClass::Add({"Ivra.Scenes.Boot.Scene", [] { return std::make_shared<ZLKIT::Scene::Base>(); }});
    SceneObject::Create("scenes")->AddComponent<ZLKIT::Scene::Manager>();
    SceneObject* object = SceneObject::Create("context");
    Context* context = object->AddComponent<Context>();
    context->requestKey = "key";
    Step();
    ASSERT_TRUE(ZLKIT::Scene::Manager::NextAddScene());
    EXPECT_EQ(ZLKIT::Scene::Manager::NextAddScene()->sceneId.name, "Boot");
    EXPECT_TRUE(ZLKIT::Http::Manager::ServerRoot().contains("root"));
    EXPECT_EQ(ZLKIT::Http::Manager::DefaultEncryptKey, "key");
    EXPECT_EQ(Context::ServerUrl(), "");
    EXPECT_LE(Context::screen.x, Context::screen.y);

    // Ref notices that its object is destroyed and then reads as false, where a plain pointer
    // would dangle. The second context gives way and the first stays the instance.
    Engine::Ref<SceneObject> second = SceneObject::Create("second");
    second->AddComponent<Context>();
    Step();
    EXPECT_FALSE(second);
    EXPECT_EQ(Context::Instance(), context);
}

TEST_F(ContextTest, TheStartTemplateHasWhatTheClientNeeds) {
    Engine::Files::SetContentFolder(SOURCE_DIR "/content");
    Engine::Resources::LoadTemplate("start")->Instantiate();
    Step();
    ASSERT_TRUE(Context::Instance());
    EXPECT_TRUE(ZLKIT::Http::Manager::Instance());
    EXPECT_TRUE(ZLKIT::Common::Time::Manager::Instance());
    EXPECT_TRUE(Context::default_transition);
    const auto& cameras = Context::Instance()->getCamera();
    ASSERT_EQ(cameras.size(), 3u);
    const Engine::Camera* ui = cameras[1];
    EXPECT_TRUE(ui->isOrthographic && ui->orthographicSize == 568 && ui->transform->Position().z == -100);

    // Four effects take turns where fingers come down; the fifth one is the first again.
    const auto effects = SceneObject::Find("taps")->GetComponentsInChildren<Ivra::TapEffect>();
    ASSERT_EQ(effects.size(), 4u);
    // Press and release get a frame each, so five separate taps are seen, at x = 100 to 500. The
    // fifth moves effect 0 from 100 to 500, while effect 3 stays at 400, where the fourth put it.
    for (int tap = 1; tap <= 5; ++tap) {
        Engine::Input::Press({100.f * static_cast<float>(tap), 640});
        Step();
        Engine::Input::Release({100.f * static_cast<float>(tap), 640});
        Step();
    }
    // Effects are placed in the world, so their position is projected back to the screen before it
    // is compared with the tap.
    const auto placeOf = [ui](const Ivra::TapEffect* effect) {
        return ui->WorldToScreen(effect->transform->Position()).x;
    };
    EXPECT_NEAR(placeOf(effects[0]), 500, 1);
    EXPECT_NEAR(placeOf(effects[3]), 400, 1);
}

// The manager builds scenes through a factory, so the test holds no pointer to them. The static
// list gathers what they receive.
struct ArgumentScene : ZLKIT::Scene::Base {
    static inline std::vector<std::string> arguments;
    RECEIVES_ARGUMENTS(std::string)
    void ReceiveArgument(const std::string&, std::shared_ptr<std::string> argument) { arguments.push_back(*argument); }
};

TEST_F(ContextTest, AReservedSceneOpensOnceWithItsLastArgument) {
    using ZLKIT::Scene::Manager;
    for (const char* name : {"Ivra.Scenes.Boot.Scene", "Ivra.Scenes.Home.EventPortal.Scene"}) {
        ZLKIT::Scene::SceneClass::Add({name, [] { return std::make_shared<ArgumentScene>(); }});
    }
    SceneObject::Create("scenes")->AddComponent<Manager>();
    Manager::Initialize("Ivra.Scenes", nullptr);
    Manager::BootScene("Boot");
    Step(5);

    SceneReserver reserver;
    // Reserving the same scene again replaces the argument. AddScene uses the reservation up, so a
    // second call finds none and returns false.
    reserver.Reserve("Home.EventPortal", "first");
    reserver.Reserve("Home.EventPortal", "second");
    EXPECT_TRUE(reserver.AddScene("Home.EventPortal"));
    EXPECT_FALSE(reserver.AddScene("Home.EventPortal"));
    Step(5);
    EXPECT_THAT(ArgumentScene::arguments, ElementsAre("second"));
    EXPECT_TRUE(SceneManagerExtension::GetStackScene("Boot"));
    EXPECT_FALSE(SceneManagerExtension::GetStackScene("Home"));

    reserver.Reserve("a", {});
    reserver.Reserve("b", {});
    // A name that is not reserved changes nothing, while an empty one drops both reservations.
    reserver.Cancel("c");
    EXPECT_TRUE(reserver.IsReserved("a"));
    reserver.Cancel("");
    EXPECT_FALSE(reserver.IsReserved("a") || reserver.IsReserved("b"));
}

TEST_F(ContextTest, AnInterruptedBattleIsForgottenOnDiskToo) {
    const std::vector<const char*> keys{"BattleInfoVersion", "EntryData", "MultiBattle", "ResumeData",
                                        "ResultData",        "is_multi",  "QuestId"};
    for (const char* key : keys) Settings::SetInt(key, 1);
    Context::encrypter = std::make_shared<Encrypter>("key");
    IvraCommon::DeleteBattlePrefs();
    // Deletions that had been made in memory alone would come back here.
    Restart();
    for (const char* key : keys) EXPECT_FALSE(Settings::Has(key)) << key;
    EXPECT_FALSE(Context::encrypter);
}

TEST_F(ContextTest, AResetDeletesDictionariesThatNobodyHasOpened) {
    const auto folder = WordDictionary::WordDictionaryManager::GetFilePath();
    // The file is written without opening a dictionary, so the deletion can't rely on a manager
    // that knows of it. The whole folder has to go.
    Engine::Files::WriteWhole(folder / "words", "old");
    Context::DisposeWordDictionaryManagerAndDeleteFile();
    EXPECT_FALSE(std::filesystem::exists(folder));
}

TEST_F(ContextTest, TheStoreLivesUntilItIsDeleted) {
    const IDataRepository* store = &Context::data();
    EXPECT_EQ(&Context::data(), store);
    Context::data().SavePageNum = 5;
    Context::DeleteRepository();
    // Compared by content and not by address, as a new store may well be put where the old one
    // was.
    EXPECT_NE(Context::data().SavePageNum, 5);
}

TEST_F(ContextTest, LanguageIsChosenOnce) {
    for (const auto& [system, language] : {std::pair{"en_GB.UTF-8", "En"}, {"de_DE.UTF-8", "Ja"}, {"ja_JP", "Ja"}}) {
        // Forgets the choice of the round before, which would otherwise win over the new locale.
        Settings::DeleteAll();
        setenv("LC_ALL", system, 1);
        // The first call chooses by the locale and keeps the result, so the later change to C has
        // no effect. A locale such as de_DE falls back to Ja.
        EXPECT_EQ(Context::Language(), language);
        setenv("LC_ALL", "C", 1);
        EXPECT_EQ(Context::Language(), language);
    }
    unsetenv("LC_ALL");
    Context::SetLanguage("Fr");
    EXPECT_EQ(Context::LanguageServerCode(), 0);
    EXPECT_EQ(Context::TimeLocal(), ZLKIT::Common::Time::TimeLocale::JST);
}

TEST_F(ContextTest, DelaysCountFrames) {
    for (const int frames : {0, 3}) {
        bool isCalled = false;
        Engine::Routine delay = Context::DelayFrame(frames, [&isCalled] { isCalled = true; });
        int steps = 0;
        // The callback comes in the step after the waited frames: 0 frames need one step, 3 need
        // four. The loop ends with the callback alone, so steps counts exactly up to it.
        for (; !isCalled; ++steps) delay.Step();
        EXPECT_EQ(steps, frames + 1);
    }
}

TEST_F(ContextTest, InformationStaysAwayForADay) {
    constexpr int64_t kDay = 86'400'000;
    // Fixes the clock, so that the result does not depend on the day of the run.
    ZLKIT::Common::Time::Manager::AddResponseTime(20'000 * kDay, 0, 0);
    Context::SetIsInfoNomoreToday(true);
    EXPECT_TRUE(Context::IsInfoNomoreToday());
    EXPECT_TRUE(Context::IsInfoNomoreToday());
    for (const char* past : {"2020/01/01", "no date"}) {
        Context::SetIsInfoNomoreToday(true);
        // Just the time is overwritten, the flag stays on. An old day and a text that is no date
        // both end the pause.
        Settings::SetString("LAST_INFO_TIME", past);
        EXPECT_FALSE(Context::IsInfoNomoreToday()) << past;
    }
}

TEST_F(ContextTest, ALookForTheDeviceEndsInOneAnswer) {
    using Status = PlatformServices::Location::Status;
    struct Case {
        const char* name;
        bool isEnabled, isRefused;
        // How many polls still answer Initializing. 1000 lies far beyond the 60 seconds allowed
        // below.
        int initialSeconds;
        Status status;
        const char* answer;
    };
    for (const Case& c : {Case{"found", true, false, 2, Status::Running, "found"},
                          Case{"failed", true, false, 0, Status::Failed, "StatusFaild"},
                          Case{"busy for ever", true, false, 1000, Status::Running, "TimedOut"},
                          Case{"switched off", false, false, 0, Status::Running, "DisabledByUser"},
                          Case{"refused", true, true, 0, Status::Running, "DisabledByUser"}}) {
        // The lambdas capture these by reference, so the services have to be set anew in each
        // round.
        int polls = 0, waiting = 0;
        bool isOn = false;
        RuntimePermissionHelper::isException_ = c.isRefused;
        PlatformServices::current.isLocationEnabledByUser = [&] { return c.isEnabled; };
        PlatformServices::current.locationService = {
            .start = [&] { isOn = true; },
            .stop = [&] { isOn = false; },
            .status = [&] { return polls++ < c.initialSeconds ? Status::Initializing : c.status; },
            .lastReading = [] { return LocationReading{.latitude = 35.5f}; }};
        ScreenServices::current.startIndicator = [&](bool) { ++waiting; };
        ScreenServices::current.stopIndicator = [&](bool) { --waiting; };
        std::vector<std::string> answers;
        Engine::Routine look = Context::LocationServiceStart(
            [&] { answers.emplace_back("found"); },
            [&](Context::LocationFailType why) {
                // The order has to match LocationFailType, whose value is the index.
                answers.emplace_back(std::array{"DisabledByUser", "TimedOut", "StatusFaild"}[static_cast<size_t>(why)]);
            });
        // A step of the routine stands for a second, so the case that is busy for ever ends
        // without real waiting.
        int seconds = 0;
        while (look.Step()) ++seconds;
        EXPECT_THAT(answers, ElementsAre(c.answer)) << c.name;
        EXPECT_LE(seconds, 60) << c.name;
        // Whatever the outcome, the service has to be off and each start of the indicator matched
        // by a stop. A path that returned early would show here.
        EXPECT_FALSE(isOn) << c.name;
        EXPECT_EQ(waiting, 0) << c.name;
    }
}

TEST_F(ContextTest, PermissionsAreAskedForOnce) {
    PlatformServices& system = PlatformServices::current;
    std::vector<std::string> asked;
    system.requestPermissions = [&](const std::vector<std::string>& names) { asked = names; };
    // Without an sdkVersion nothing is requested, and the wait flag has to stay off, or a caller
    // would wait for an answer that can't come.
    RuntimePermissionHelper::StartRuntimePermission("place");  // a system that doesn't ask
    EXPECT_FALSE(RuntimePermissionHelper::permissionRequestWait_);
    EXPECT_THAT(asked, testing::IsEmpty());

    system.sdkVersion = [] { return 30; };
    RuntimePermissionHelper::StartRuntimePermission("place");
    EXPECT_TRUE(RuntimePermissionHelper::permissionRequestWait_);
    EXPECT_THAT(asked, ElementsAre("place"));

    // A wish for a rationale means that the user has refused before. The call takes back the wait
    // flag, still set from above, and sets isException_, which the search for the device treats as
    // DisabledByUser.
    system.shouldShowRequestPermissionRationale = [](const std::string&) { return true; };
    RuntimePermissionHelper::StartRuntimePermission("place");
    EXPECT_FALSE(RuntimePermissionHelper::permissionRequestWait_);
    EXPECT_TRUE(RuntimePermissionHelper::isException_);

    // An exception from the platform counts as a missing permission and does not reach the caller.
    system.checkSelfPermission = [](const std::string&) -> bool { throw std::runtime_error("no activity"); };
    EXPECT_FALSE(RuntimePermissionHelper::HasPermission("place"));
}

}  // namespace
}  // namespace Ivra::Util
