#include "scenes/result/exp/LvUpCardView.h"

#include <algorithm>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Result::Exp {

LevelSteps::LevelSteps(const std::vector<int32_t>& exp_next) {
    for (size_t i = 1; i < exp_next.size(); ++i) steps_.emplace_back(exp_next[i - 1], exp_next[i]);
}

float LevelSteps::Share(const Step& step, int32_t exp) {
    if (exp >= step.second) return 1;
    return static_cast<float>(exp - step.first) / static_cast<float>(step.second - step.first);
}

LvUpCardView* LvUpCardView::Create(Engine::Transform* parent) {
    auto* view = ZLKIT::GUI::Manager::Create<LvUpCardView>("Prefabs/Result/lv_up_card", parent);
    using Icon = Common::CharaIconView;
    view->charaIconView = Icon::Create(view->objCardRoot->transform, "Exp", Icon::DisplayType::INVALID);
    view->charaIconView->SetDisplayType(Icon::DisplayType::DISPLAY_TYPE_B);
    view->charaIconView->SetParamType(Common::CharaParamPart::ParamType::LEVEL_UP);
    view->expGauge->SetFillAmount(0);
    view->txtAto->gameObject->SetActive(false);
    view->txtNextExp->gameObject->SetActive(false);
    view->IconLvUp->SetActive(false);
    return view;
}

bool LvUpCardView::IsGrown(int32_t level) const { return level >= card_->BaseMaster->max_lv; }

void LvUpCardView::SetupExp(std::shared_ptr<Common::CardData> card, std::shared_ptr<Http::Result::LevelUp> record) {
    card_ = std::move(card);
    level_up = std::move(record);
    ShowLevel(level_up->before_level);
    exp_data_list = LevelSteps(level_up->exp_next);
    const bool isGrown = IsGrown(level_up->before_level);
    expGauge->SetFillAmount(isGrown ? 1 : exp_data_list.FirstShare(level_up->before_exp));
    gauge_speed = level_up->after_level - level_up->before_level < 10 ? 0.2f : 0.4f;
}

void LvUpCardView::ShowLevel(int32_t level) {
    card_->individual->lv = level;
    charaIconView->SetParamType(Common::CharaParamPart::ParamType::LEVEL_UP);
    charaIconView->SetCardData(card_);
}

void LvUpCardView::StartAnimExp(std::function<void()> callback) {
    if (!IsGrown(level_up->before_level)) {
        StartRoutine(AnimExp(std::move(callback)));
        return;
    }
    expGauge->SetFillAmount(1);
    callback();
}

Engine::Routine LvUpCardView::AnimExp(std::function<void()> callback) {
    for (const LevelSteps::Step& step : exp_data_list.List()) {
        if (step.second == 0) continue;
        const float target = LevelSteps::Share(step, level_up->after_exp);
        co_await AnimGauge(target);
        txtNextExp->SetText(std::to_string(step.second - level_up->after_exp));
    }
    ShowLevel(level_up->after_level);
    const bool isGrowing = !IsGrown(level_up->after_level);
    txtAto->gameObject->SetActive(isGrowing);
    txtNextExp->gameObject->SetActive(isGrowing);
    callback();
}

Engine::Routine LvUpCardView::AnimGauge(float target) {
    if (expGauge->FillAmount() >= 1) expGauge->SetFillAmount(0);
    while (expGauge->FillAmount() < target) {
        co_await Engine::NextFrame{};
        expGauge->SetFillAmount(expGauge->FillAmount() + gauge_speed);
    }
    expGauge->SetFillAmount(target);
    if (target < 1) co_return;
    ShowLevel(card_->individual->lv + 1);
    IconLvUp->SetActive(true);
    aniLvUp->SetTrigger("level_up");
    SePlayer::Play(Sound::SIM::SE_LEVELUP_RESULT);
}

}  // namespace Ivra::Scenes::Result::Exp

REGISTER_COMPONENT(Ivra::Scenes::Result::Exp::LvUpCardView)
VIEW_TEMPLATE("Prefabs/Result/lv_up_card", Ivra::Scenes::Result::Exp::LvUpCardView)
