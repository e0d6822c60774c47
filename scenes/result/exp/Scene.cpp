#include "scenes/result/exp/Scene.h"

#include <algorithm>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Item.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/util/ItemUtil.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/celebration/Celebration.h"
#include "scenes/common/tracking/EventTracking.h"

namespace Ivra::Scenes::Result::Exp {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using SceneManager = ZLKIT::Scene::Manager;

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_getEXP",
        [](View& view) {
            view.Setup(TextTable::GetText("battle_result_exp"), "", nullptr, Common::Dialog::Size::Default, false,
                       Common::Dialog::Buttons());
            SetupButton(*view.btnNext, "common_next", view.onClick);
        },
        "GetExp");
}

void View::SetupUserExpGauge(std::shared_ptr<Http::Result::LevelUp> record, int32_t gained) {
    constexpr Engine::Color kBonusColor{0xF5 / 255.f, 0x64 / 255.f, 0xA0 / 255.f, 1};
    level_up_player = std::move(record);
    ShowRank(level_up_player->before_level);
    txtAddExp->SetText("+" + Util::IvraCommon::GroupedNumber(gained));
    txtAto->gameObject->SetActive(false);
    txtNextExp->gameObject->SetActive(false);
    IconLvUp->SetActive(false);
    const int32_t bonus = level_up_player->exp_uprate_by_ability;
    expBonusRoot->SetActive(bonus > 0);
    if (bonus > 0) {
        expBonusText->SetText(TextTable::GetText("battle_result_exp_ability_bonus", {bonus}));
        txtAddExp->SetColor(kBonusColor);
    }
    exp_data_list = LevelSteps(level_up_player->exp_next);
    const bool isHighest = level_up_player->before_level == level_up_player->max_level;
    expGauge->SetFillAmount(isHighest ? 1 : exp_data_list.FirstShare(level_up_player->before_exp));
}

void View::ShowRank(int32_t rank) {
    shownRank_ = rank;
    txtLv->SetText(std::to_string(rank));
    Context::data().UserLevelTierRepository().SetEmblemSprite(rank, imgLvBase);
}

void View::SetupLvUpCardView(const std::vector<CardRecord>& cards, int32_t gained) {
    txtCharaAddExp->SetText("+" + Util::IvraCommon::GroupedNumber(gained));
    for (size_t i = 0; i < cards.size() && i < trans.size(); ++i) {
        LvUpCardView* card = LvUpCardView::Create(trans[i]);
        card->SetupExp(cards[i].first, cards[i].second);
        card->SetActiveLeaderBadge(i == 0);
        cardViews.emplace_back(card);
    }
}

void View::SettTxtCampaign(std::vector<std::string> texts) {
    campaignInfo_ = std::move(texts);
    txtCampaign->SetText(campaignInfo_.empty() ? "" : campaignInfo_.front());
    if (campaignInfo_.size() > 1) StartRoutine(TurnCampaigns());
}

Engine::Routine View::TurnCampaigns() {
    auto* const fade = txtCampaign->gameObject->GetComponent<Engine::Animator>();
    for (size_t shown = 0;; shown = (shown + 1) % campaignInfo_.size()) {
        txtCampaign->SetText(campaignInfo_[shown]);
        if (fade) fade->SetTrigger("fade");
        co_await Engine::Seconds{3};
    }
}

void View::StartCardExpAnimation(std::function<void()> callback) {
    if (cardViews.empty()) return callback();
    const auto running = std::make_shared<size_t>(cardViews.size());
    for (const auto& card : cardViews) {
        card->StartAnimExp([running, callback] {
            if (--*running == 0) callback();
        });
    }
}

void View::StartPlayerExpAnim(std::function<void()> callback) {
    if (level_up_player->before_level != level_up_player->max_level) {
        StartRoutine(AnimPlayerExp(std::move(callback)));
        return;
    }
    expGauge->SetFillAmount(1);
    callback();
}

Engine::Routine View::AnimPlayerExp(std::function<void()> callback) {
    for (const LevelSteps::Step& step : exp_data_list.List()) {
        if (step.second == 0) continue;
        const float target = LevelSteps::Share(step, level_up_player->after_exp);
        co_await AnimGauge(target);
        txtNextExp->SetText(std::to_string(step.second - level_up_player->after_exp));
    }
    ShowRank(level_up_player->after_level);
    const bool isGrowing = level_up_player->after_level != level_up_player->max_level;
    txtAto->gameObject->SetActive(isGrowing);
    txtNextExp->gameObject->SetActive(isGrowing);
    callback();
}

Engine::Routine View::AnimGauge(float target) {
    constexpr float kSpeed = 0.1f;  // a frame
    if (expGauge->FillAmount() >= 1) expGauge->SetFillAmount(0);
    while (expGauge->FillAmount() < target) {
        co_await Engine::NextFrame{};
        expGauge->SetFillAmount(expGauge->FillAmount() + kSpeed);
    }
    expGauge->SetFillAmount(target);
    if (target < 1) co_return;
    ShowRank(shownRank_ + 1);
    IconLvUp->SetActive(true);
    aniLvUp->SetTrigger("level_up");
    SePlayer::Play(Sound::SIM::SE_PLAYER_LEVELUP);
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

const Common::BattleData& Control::Battle() const { return *repository->selectedBattleData; }

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    ExpView().SetupUserExpGauge(Battle().UserLvUp, Battle().UsrAddExp);
    if (const auto deck = repository->selectedUserDeck()) {
        for (const auto& card : deck->cards) {
            if (!card || !card->individual) continue;
            const auto record = std::ranges::find_if(Battle().CardLvUps, [&](const auto& candidate) {
                return candidate && candidate->id == card->individual->card_id;
            });
            if (record != Battle().CardLvUps.end()) dictionaly_card_level_data.emplace_back(card, *record);
        }
    }
    ExpView().SetupLvUpCardView(dictionaly_card_level_data, Battle().CardAddExp);
    ExpView().SettTxtCampaign(Battle().campaiginInfo);
    ExpView().SetActiveTxtNext(false);
    mode_->set(State::CardExp);
}

void Control::StartControl() {
    StepControl::StartControl();
    ExpView().onClick = [this] { OnClick(); };
}

void Control::StopControl() {
    StepControl::StopControl();
    ExpView().onClick = nullptr;
}

void Control::OnClick() {
    if (mode_->isState(State::None)) OnClickClose();
}

void Control::OnOverrideDestroy() {
    if (const auto callback = Own<Model>().argument->callback) callback();
    DestroyView();
}

std::function<void()> Control::GoTo(State next) {
    return [self = Engine::Ref<Control>(this), next] {
        if (self) self->mode_->set(next);
    };
}

void Control::None_Init() {
    if (view_) ExpView().SetActiveTxtNext(true);
}

void Control::CardExp_Init() { ExpView().StartCardExpAnimation(GoTo(State::CardLevelMax)); }

void Control::CardLevelMax_Init() {
    for (const auto& [card, record] : dictionaly_card_level_data) {
        if (record->is_max && card->BaseMaster->max_lv != record->before_level)
            queue_level_max_card_data.push_back(card);
    }
    DequeueLevelMax();
}

void Control::DequeueLevelMax() {
    if (queue_level_max_card_data.empty()) return mode_->set(State::PlayerExp);
    const auto card = queue_level_max_card_data.front();
    queue_level_max_card_data.pop_front();
    SceneManager::AddScene("Result.Reward.CharaFullLv",
                           std::make_shared<Reward::CharaFullLv::Argument>(
                               card, card->baseId(), [self = Engine::Ref<Control>(this)](int32_t) {
                                   if (self) self->DequeueLevelMax();
                               }));
}

void Control::PlayerExp_Init() { ExpView().StartPlayerExpAnim(GoTo(State::PlayerRankup)); }

void Control::PlayerRankup_Init() {
    if (!repository->user || Battle().UserLvUp->before_level == repository->user->rank) return mode_->set(State::None);
    EventTracking::Wrapper::SetUserProfile(EventTracking::ProfileName::USER_RANK,
                                           std::to_string(repository->user->rank));
    SceneManager::AddScene("Result.Exp.LvUp", std::make_shared<LvUp::Argument>(GoTo(State::Rewards)));
}

void Control::GiveReward(size_t index) {
    const Rewards& rewards = Own<Model>().argument->userLevelRewards;
    if (index >= rewards.size()) return mode_->set(State::None);
    const auto next = [self = Engine::Ref<Control>(this), index] {
        if (self) self->GiveReward(index + 1);
    };
    SceneManager::AddScene("Result.Mission.Item", std::make_shared<Mission::Item::Argument>(
                                                      nullptr, next, false, Util::ItemUtil::Convert(*rewards[index])));
}

void Control::KeepGageSound() {
    if (!play_gage_sound.IsRunning()) play_gage_sound = StartRoutine(PlayGageSound());
}

Engine::Routine Control::PlayGageSound() {
    SePlayer::Play(Sound::SIM::SE_GAGE_UP_LP);
    co_await Engine::Seconds{0.070522f};
}

}  // namespace Ivra::Scenes::Result::Exp

REGISTER_COMPONENT(Ivra::Scenes::Result::Exp::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_getEXP", Ivra::Scenes::Result::Exp::View)
REGISTER_SCENE(Ivra::Scenes::Result::Exp)
