#include <utility>

#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "api/master/Card.h"
#include "api/tutorial/TutorialDef.h"
#include "data/cards/CardData.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/detail/Argument.h"
#include "scenes/lottery/GachaUtil.h"
#include "scenes/lottery/result/Scene.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Gacha::ResultMulti {

using Kind = Server::Define::Game;
using Tutorial::TutorialManager;
using ZLKIT::Scene::Manager;

namespace {

constexpr int32_t kRare = 5;

bool HasLuckLesson() { return TutorialManager::CheckInGameTutorial(IngameTutorialDef::INGAME_TUTORIAL_LUCK); }

}  // namespace

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    const auto& draw = *repository->GachaRepository().GachaData;
    view->ShowPrizes(draw.prizes);
    for (const auto& cell : view->containers) {
        cell->callback = [this](const Prize& prize) { OnOpened(prize); };
        cell->onClickCardIcon = [this](const std::shared_ptr<Common::CardData>& card) {
            if (mode_->isState(State::Wait)) OnClickCardIcon(card);
        };
        cell->onClickItemIcon = [this](const Common::DropItemPart::Item& item) {
            if (mode_->isState(State::Wait)) Common::DropItemTool::OnClickItem(item);
        };
    }
    view->imgBanner->gameObject->SetActive(!draw.bannerName.empty());
    if (!draw.bannerName.empty()) Util::ImageResourceManager::LoadFromAB(draw.bannerName, view->imgBanner);
    mode_->set(State::OpenAnime);
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    ZLKIT::GUI::Manager::ClearGroup("Gacha.Summon");
}

void Control::OpenNext() {
    if (skipOpenAnime) return SkipOpenings();
    View& view = *OwnView<View>();
    ItemContainer* const next = view.NextClosed();
    if (!next) return Finish();
    view.ScrollTo(*next);
    next->SetTriggerAnime("entry");
}

void Control::OnOpened(const Prize& prize) {
    const bool isShown = prize->type == Kind::PRIZE_TYPE_CHARACTER &&
                         prize->play_type != Kind::GACHA_CHARAGET_ANIM_AFTER &&
                         (IsWorthShowing(prize) || HasLuckLesson()) && repository->GetCardDataByBaseId(prize->item_id);
    if (!isShown) return OpenNext();
    Common::CardGet::Gift gift = GiftOf(prize);
    gift.callback = [self = Engine::Ref<Control>(this)] {
        if (self) self->OpenNext();
    };
    Manager::AddScene("Common.CardGet", std::make_shared<Common::CardGet::Argument>(gift));
}

bool Control::IsWorthShowing(const Prize& prize) const {
    const auto card = repository->GetCardDataByBaseId(prize->item_id);
    return prize->is_new || (card && card->Rarity() >= kRare);
}

Common::CardGet::Gift Control::GiftOf(const Prize& prize) const {
    return {.card = repository->GetCardDataByBaseId(prize->item_id),
            .isNewBadge = prize->is_new,
            .before_luk_num = prize->before_num,
            .after_luk_num = prize->after_num,
            .before_card_base_id = prize->play_type == Kind::GACHA_CHARAGET_ANIM_EVOLVE ? prize->param : 0};
}

void Control::SkipOpenings() {
    bool hasLesson = HasLuckLesson();
    for (const auto& cell : OwnView<View>()->containers) {
        if (cell->IsCompleteAnimation()) continue;
        cell->callback = nullptr;
        cell->SetTriggerAnime("entry");
        const Prize& prize = cell->GetGachaItem();
        if (prize->type != Kind::PRIZE_TYPE_CHARACTER || !repository->GetCardDataByBaseId(prize->item_id)) continue;
        const bool isLesson = hasLesson && !prize->is_new;
        const bool isPlayed =
            prize->play_type == Kind::GACHA_CHARAGET_ANIM_PLAY || prize->play_type == Kind::GACHA_CHARAGET_ANIM_EVOLVE;
        if (isLesson || (isPlayed && IsWorthShowing(prize))) queue_arg_card_get.push_back(GiftOf(prize));
        if (isLesson) hasLesson = false;
    }
    ShowQueue();
}

void Control::ShowQueue() {
    OwnView<View>()->mask->SetActive(!queue_arg_card_get.empty());
    if (queue_arg_card_get.empty()) return Finish();
    Common::CardGet::Gift gift = queue_arg_card_get.front();
    queue_arg_card_get.pop_front();
    gift.callback = [self = Engine::Ref<Control>(this)] {
        if (self && self->view_) self->ShowQueue();
    };
    Manager::AddScene("Common.CardGet", std::make_shared<Common::CardGet::Argument>(gift));
}

void Control::Finish() { StartRoutine(LateBonus()); }

Engine::Routine Control::LateBonus() {
    co_await Engine::Seconds{0.5f};
    mode_->set(State::BonusItem);
}

void Control::BonusItem_Init() {
    GachaUtil::ShowExtras(*repository, [self = Engine::Ref<Control>(this)] {
        if (self && self->view_) self->mode_->set(State::Wait);
    });
}

void Control::Wait_Init() {
    View& view = *OwnView<View>();
    view.SetCloseButtonText("common_close");
    for (const auto& cell : view.containers) cell->StartDuplicationAnime();
}

void Control::OnClickClose() {
    if (mode_->isState(State::OpenAnime)) skipOpenAnime = true;
    // Whoever taps twice leaves once.
    if (!mode_->isState(State::Wait)) return;
    if (const auto leave = std::exchange(Own<Model>().callback, nullptr)) leave();
}

// A form that the player has outgrown opens as the card that he has.
void Control::OnClickCardIcon(const std::shared_ptr<Common::CardData>& card) {
    const auto own = card && !card->individual && card->Family() >= 1
                         ? Util::Context::data().GetCardDataByEvolveId(card->Family())
                         : card;
    if (!own || !own->individual) return;
    Manager::AddScene("Common.Charadetail", std::make_shared<Common::Charadetail::Argument>(
                                                Common::Charadetail::Options{.card = own, .enableInfoButton = true}));
}

}  // namespace Ivra::Scenes::Gacha::ResultMulti

REGISTER_SCENE(Ivra::Scenes::Gacha::ResultMulti)
