#pragma once

#include <deque>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/StepControl.h"
#include "scenes/result/exp/LvUpCardView.h"

namespace Ivra::Scenes::Common {
class BattleData;
}

// The overlay "Result.Exp": what the party and the player have learnt. All gauges run by themselves; a tap closes the
// screen once they are done.
namespace Ivra::Scenes::Result::Exp {

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClick;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext;
    Engine::Ref<Engine::Text> txtCharaAddExp, txtAddExp;
    Engine::Ref<Engine::Image> expGauge;
    Engine::Ref<Engine::SceneObject> expBonusRoot;
    Engine::Ref<Engine::Text> expBonusText;
    Engine::Ref<Engine::Text> txtNextExp, txtAto;
    Engine::Ref<Engine::SceneObject> IconLvUp;
    Engine::Ref<Engine::Image> imgLvBase;  // the rank's emblem
    Engine::Ref<Engine::Text> txtLv;
    Engine::Ref<Engine::Text> txtCampaign;
    Engine::Ref<Engine::Text> txtNext;
    Engine::Ref<Engine::Animator> aniLvUp;
    std::vector<Engine::Ref<Engine::Transform>> trans;  // one for each card of a deck
    DERIVED_RECORD(View, Common::Dialog::View, btnNext, txtCharaAddExp, txtAddExp, expGauge, expBonusRoot, expBonusText,
                   txtNextExp, txtAto, IconLvUp, imgLvBase, txtLv, txtCampaign, txtNext, aniLvUp, trans)

    static View* Create();

    void SetupUserExpGauge(std::shared_ptr<Http::Result::LevelUp> record, int32_t gained);
    using CardRecord = std::pair<std::shared_ptr<Common::CardData>, std::shared_ptr<Http::Result::LevelUp>>;
    void SetupLvUpCardView(const std::vector<CardRecord>& cards, int32_t gained);
    void SettTxtCampaign(std::vector<std::string> texts);
    void SetActiveTxtNext(bool isShown) { txtNext->gameObject->SetActive(isShown); }
    // Calls back once, after the last card.
    void StartCardExpAnimation(std::function<void()> callback);
    void StartPlayerExpAnim(std::function<void()> callback);

private:
    void ShowRank(int32_t rank);
    Engine::Routine AnimPlayerExp(std::function<void()> callback);
    Engine::Routine AnimGauge(float target);
    Engine::Routine TurnCampaigns();

    std::vector<Engine::Ref<LvUpCardView>> cardViews;
    std::vector<std::string> campaignInfo_;
    std::shared_ptr<Http::Result::LevelUp> level_up_player;
    LevelSteps exp_data_list;
    int32_t shownRank_ = 0;
};

class Control : public StepControl {
public:
    STATES(State, None, CardExp, CardLevelMax, PlayerExp, PlayerRankup, Rewards)

    void OnStart() override;
    void Setup() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override { OnClick(); }
    void OnOverrideDestroy() override;

protected:
    void OnCreate() override;

private:
    View& ExpView() const { return *OwnView<View>(); }
    const Common::BattleData& Battle() const;

    void None_Init();
    void CardExp_Init();
    void CardExp_Proc() { KeepGageSound(); }
    void CardLevelMax_Init();
    void PlayerExp_Init();
    void PlayerExp_Proc() { KeepGageSound(); }
    void PlayerRankup_Init();
    void Rewards_Init() { GiveReward(0); }

    void OnClick();
    std::function<void()> GoTo(State next);
    void DequeueLevelMax();
    void GiveReward(size_t index);
    void KeepGageSound();
    static Engine::Routine PlayGageSound();

    std::vector<View::CardRecord> dictionaly_card_level_data;  // in the order of the deck
    std::deque<std::shared_ptr<Common::CardData>> queue_level_max_card_data;
    Engine::RoutineHandle play_gage_sound;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().argument = argument; }
};

}  // namespace Ivra::Scenes::Result::Exp
