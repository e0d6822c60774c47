#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "api/loginbonus/LoginBonus.h"
#include "engine/ui/Scrollbar.h"
#include "scenes/common/dialog/Scene.h"

namespace Engine {
class RawImage;
}

// The scene "LoginBonus": a calendar that rewards each day's first visit. Today gets its stamp, what it brings is shown
// thing by thing, and then the player may look at the days to come. The arrival's event Event.h opens one for each
// calendar. The things themselves are the player's already.
namespace Ivra::Scenes::LoginBonus {

namespace Dialog = Common::Dialog;
using Http::LoginBonus::LoginBonusBase;
using Http::LoginBonus::LoginBonusInfo;
using DayPtr = std::shared_ptr<LoginBonusBase>;

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<LoginBonusInfo> loginBonus, std::function<void(int32_t id)> closed)
        : loginBonus(std::move(loginBonus)), closed(std::move(closed)) {}

    std::shared_ptr<LoginBonusInfo> loginBonus;
    std::function<void(int32_t id)> closed;
};

class Model : public Dialog::Model {
public:
    std::shared_ptr<LoginBonusInfo> loginBonus;

    // The next special day from this one on; nullptr when there is none.
    DayPtr NextSpecial(int32_t day) const;
};

// One day of the calendar.
class LoginBonusIconView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> imgItem, imgCard, imgStamp, imgBg, imgDarkBg, imgSpecial;
    Engine::Ref<Engine::SceneObject> objRibbon;
    Engine::Ref<Engine::Animator> animStamp;  // "entry": it lands; "stay": it is there
    Engine::Ref<Engine::Text> txtDay, txtNum;
    Engine::Ref<Engine::SceneObject> txtNumBg;
    Engine::Ref<Engine::Button> btnItem;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    RECORD(LoginBonusIconView, imgItem, imgCard, imgStamp, imgBg, imgDarkBg, imgSpecial, objRibbon, animStamp, txtDay,
           txtNum, txtNumBg, btnItem, eventReceiver)

    void SetData(const LoginBonusBase& day, int32_t today);
};

class View : public Dialog::View {
public:
    std::function<void(const DayPtr& day)> onClickReward;

    Engine::Ref<Engine::Text> txtNextBonus, txtDay, txtDesc;
    Engine::Ref<Engine::Image> imgItem, imgCard, imgFrame;
    Engine::Ref<Engine::Text> txtNum;
    Engine::Ref<Engine::SceneObject> txtNumBg;
    Engine::Ref<Engine::RawImage> imgBanner;
    Engine::Ref<Engine::Transform> tranPanel;
    Engine::Ref<Engine::Animator> animNextBonus;  // the panel with the next special day
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    Engine::Ref<Engine::Button> btnItem;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    DERIVED_RECORD(View, Dialog::View, txtNextBonus, txtDay, txtDesc, imgItem, imgCard, imgFrame, txtNum, txtNumBg,
                   imgBanner, tranPanel, animNextBonus, btnClose, btnItem, eventReceiver)

    using Dialog::View::Setup;
    void Setup(const LoginBonusInfo& bonus);
    void EnableCloseButton(bool isEnabled);
    // `trigger` is how the panel moves to that day.
    void ShowNextSpecial(const DayPtr& day, int32_t today, const char* trigger);
    // Today's; nullptr when the calendar lacks the day.
    LoginBonusIconView* AddDays(const LoginBonusInfo& bonus);

private:
    DayPtr nextBonus;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnClickClose() override;

private:
    Engine::Routine LoginBonusStampAnimation(Engine::Ref<LoginBonusIconView> icon);
    Engine::Routine GetLoginBonus();
    // What a day to come will bring.
    void OnClickItem(const DayPtr& day);

    bool isEnd = false;  // all has been shown: the player may close the window, or look around in it
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::LoginBonus
