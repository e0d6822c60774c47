#include "scenes/rooms/DeviceLocation.h"

#include "data/context/PlatformServices.h"
#include "data/util/RuntimePermissionHelper.h"
#include "tests/scenes/SceneTest.h"

using Ivra::Util::PlatformServices;

// A phone whose player is asked for the permission, and what he reads before it.
TEST_F(SceneTest, PlayersAreAskedWhereTheyAreAsOftenAsItMakesSense) {
    using Status = PlatformServices::Location::Status;
    const struct {
        const char* name;
        bool isPhone;
        int agreesAt;                      // the system's first or second question; 0: never
        bool isForGood;                    // he doesn't want to be asked again
        std::vector<const char*> buttons;  // of the dialogs, in their order
        bool isFound;
    } cases[] = {{"a desktop", false, 0, false, {}, false},
                 {"at once", true, 1, false, {"common_ok"}, true},
                 {"after the reason", true, 2, false, {"common_ok", "common_ok"}, true},
                 {"never", true, 0, false, {"common_ok", "common_ok", "common_ok"}, false},
                 {"never again", true, 0, true, {"common_ok", "common_ok", "common_close", "common_ok"}, false}};
    for (const auto& it : cases) {
        SCOPED_TRACE(it.name);
        int asked = 0;
        const auto agrees = [&] { return it.agreesAt > 0 && asked >= it.agreesAt; };
        PlatformServices& system = PlatformServices::current;
        system.sdkVersion = [&] { return it.isPhone ? 30 : 0; };
        system.checkSelfPermission = [&](const std::string&) { return agrees(); };
        system.shouldShowRequestPermissionRationale = [&](const std::string&) {
            return asked > 0 && !agrees() && !(it.isForGood && asked > 1);
        };
        system.requestPermissions = [&](const auto&) { ++asked; };
        system.isLocationEnabledByUser = agrees;
        system.locationService.status = [] { return Status::Running; };

        std::vector<bool> answers;
        Engine::SceneObject* const screen = Engine::SceneObject::Create("screen");
        screen->AddComponent<Ivra::Scenes::Common::DeviceLocation>()->Find(
            [&](bool isFound) { answers.push_back(isFound); });
        for (const char* button : it.buttons) {
            Wait(0.6f);
            TapButton(button);
            Engine::Runtime::Instance().NotifyPause(true);  // the system's own question
            Engine::Runtime::Instance().NotifyPause(false);
        }
        Wait(0.6f);
        EXPECT_THAT(answers, testing::ElementsAre(it.isFound));
        EXPECT_EQ(Current(), "Empty");
        Engine::SceneObject::Destroy(screen);
        PlatformServices::current = {};
    }
}
