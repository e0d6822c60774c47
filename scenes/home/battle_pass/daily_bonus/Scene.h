#pragma once

#include "data/store/model/BattlePassData.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Home.BattlePass.DailyBonus": what brings extra points today, and how often it still does.
namespace Ivra::Scenes::Home::BattlePass::DailyBonus {

namespace Dialog = Common::Dialog;
using DetailPtr = std::shared_ptr<Common::BattlePass::BattlePassDetailData>;

struct Argument : Engine::Boxed {
    explicit Argument(DetailPtr eventDetail) : detailData(std::move(eventDetail)) {}
    DetailPtr detailData;
};

class Model : public Dialog::Model {
public:
    DetailPtr DetailData;
};

// One bonus.
class BattlePassDailyBonusItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> iconCard;  // for a card's bonus
    Engine::Ref<Engine::Text> txtTask, txtPoint, txtCount;
    Engine::Ref<Engine::SceneObject> grayout;  // used up for today
    RECORD(BattlePassDailyBonusItemView, iconCard, txtTask, txtPoint, txtCount, grayout)

    void Show(const Http::BattlePass::BattlePassDailyBonus& daily);
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> cancelBtn;
    // A section for each kind.
    Engine::Ref<Engine::SceneObject> themeBonusLabel, cardBonusLabel, wordBonusLabel, specificBonusLabel;
    Engine::Ref<Engine::Transform> themeBonusRoot, cardBonusRoot, wordBonusRoot, specificBonusRoot;
    Engine::TemplateOf<BattlePassDailyBonusItemView> bonusItemView;
    DERIVED_RECORD(View, Dialog::View, cancelBtn, themeBonusLabel, cardBonusLabel, wordBonusLabel, specificBonusLabel,
                   themeBonusRoot, cardBonusRoot, wordBonusRoot, specificBonusRoot, bonusItemView)

    using Dialog::View::Setup;
    void Setup(const Common::BattlePass::BattlePassDetailData& detail);

private:
    Engine::Transform* OpenSection(int32_t bonusType);
};

// What the bonus asks for; empty for one that this client doesn't know.
std::string TaskOf(const Http::BattlePass::BattlePassBonus& bonus);

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Home::BattlePass::DailyBonus
