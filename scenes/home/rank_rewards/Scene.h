#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::Home {
struct UserLevelReward;
struct UserLevelRewardListResponse;
}  // namespace Ivra::Http::Home

// The scene "Home.UserLevelRewardList": what the player gets for his ranks, and what he has got already.
namespace Ivra::Scenes::Home::UserLevelRewardList {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    std::shared_ptr<Http::Home::UserLevelRewardListResponse> resp;
    int32_t userLevel = 0;  // the player's rank
};

class Model : public Dialog::Model {
public:
    int64_t ExpireTime = 0;                                                      // 0: the list stays as it is
    std::vector<std::shared_ptr<Http::Home::UserLevelReward>> UserLevelRewards;  // the highest rank first
    int32_t UserLevel = 0;

    // Where the list opens: just above the rewards that the player has, so that the next one is in view.
    int32_t FirstRow() const;
};

// One row: a rank, and what it brings.
class RewardView : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> _goDoneBadge;
    Engine::Ref<Engine::Text> _txtLevel, _txtLvEmblem, _txtItem;
    Engine::Ref<Engine::Image> _imgItem, _imgLvEmblem;
    Engine::Ref<Engine::Button> _btnItem;  // tells what the reward is,
    Engine::Ref<Engine::Button> _btnCell;  // and whom it can bring
    RECORD(RewardView, _goDoneBadge, _txtLevel, _txtLvEmblem, _txtItem, _imgItem, _imgLvEmblem, _btnItem, _btnCell)

    void Show(const Http::Home::UserLevelReward& reward, bool isDone);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::SceneObject> _goExpireLabel;
    Engine::Ref<Engine::Text> _txtExpire;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> _scroll;
    Engine::Ref<Engine::Button> _helpButton;
    Engine::TemplateOf<RewardView> row;
    DERIVED_RECORD(View, Dialog::View, _goExpireLabel, _txtExpire, _scroll, _helpButton, row)

    using Dialog::View::Setup;
    void Setup(const Model& model);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;

    // Shows the characters that the reward of a rank can bring, if there are any.
    static void OnClickCell(int32_t level);
};

class Scene : public Dialog::Scene {
public:
    // Fetches the list and opens the dialog with it.
    static void Open();

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Home::UserLevelRewardList
