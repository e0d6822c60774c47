#include "api/presentbox/PresentBox.h"
#include "api/user/User.h"
#include "data/store/IDataRepository.h"
#include "server/rules/Clock.h"
#include "tests/play/Road.h"

using Ivra::Util::Context;

// What brings a player back tomorrow: calendars, missions, presents and the word tree, by the server's clock.
class DailyTest : public Road {
protected:
    DailyTest() : Road(Tutorial::IsOver) { ShowBanners(); }

    static int32_t CountOf(int32_t item) {
        const auto owned = Context::data().GetUserItem(item);
        return owned ? owned->num : 0;
    }
    // Out to the map and back: home asks the server anew.
    void ComeHomeAgain() {
        Play(R"(tap btnNormal
                wait 1.5
                tap 0/button
                scene Map
                wait 1
                back
                scene Home
                wait 1)");
    }
    void TakeBonus(const char* picture) {
        Play(("scene LoginBonus\nwait 0.5\npicture " + std::string(picture) + "_open.png").c_str());
        TapUntil("LoginBonus", {"closeBtn", "btnSkip"});
        for (int things = 0; things < 4 && SceneName() != "Home"; ++things) {
            Until([] { return SceneName() != "LoginBonus"; }, 2.5);
            TapUntil("LoginBonus", {"closeBtn", "btnSkip"});
        }
        Play(("wait 1\npicture " + std::string(picture) + "_end.png").c_str());
    }
};

TEST_F(DailyTest, EachDayBringsItsThingsOnce) {
    constexpr int32_t kSilver = 201001;
    ArriveAtHome();
    // Day one: the news, once a run; the full tree; a ticket that draws at once.
    Play(R"(scene Map.HomeBannerDialog
            wait 0.5
            picture daily_banners.png
            tap cancelBtn
            scene Home
            wait 1
            picture daily_home.png)");
    const int32_t silver = CountOf(kSilver);
    Play("tap wordTree/button\nwait 0.6\npicture daily_tree.png\nwait 1");
    EXPECT_EQ(CountOf(kSilver), silver + 100);
    Play("tap wordTree\nwait 1");
    EXPECT_EQ(CountOf(kSilver), silver + 100) << "picked twice";
}
