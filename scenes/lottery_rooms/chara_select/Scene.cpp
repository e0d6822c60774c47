/*
 * Shows the offered characters as capsules, lets the player mark one and hands its number back
 * once he has confirmed it. Control builds the view from the model's candidates, and the view
 * plays the opening before an icon reacts. A tap goes from icon to view to Control, which keeps
 * the choice in the model and has the view mark it. The select button opens a question above,
 * whose yes only sets isDecided_. When this dialog is in front again it closes itself, and the
 * callback runs as it is destroyed.
 */
#include "scenes/lottery_rooms/chara_select/Scene.h"

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/choice/ChoiceIcon.h"
#include "scenes/lottery_rooms/question/Scene.h"

namespace Ivra::Scenes::Gacha::Multi::CharaSelect {

using Common::CharaIconView;
using TextTable = ZLKIT::Text::Manager;
using Util::ImageResourceManager;
using Util::ItemUtil;

void CharaSelectCardIcon::Setup(int32_t candidateCardBaseId) {
    _candidateCardBaseId = candidateCardBaseId;
    const auto card = Util::Context::data().GetCardDataByBaseId(candidateCardBaseId);
    _charaIconView = CharaIconView::Create(_goIcon, "", CharaIconView::DisplayType::DISPLAY_TYPE_F);
    _charaIconView->SetParamType(CharaIconView::ParamType::ALL_OFF);
    _charaIconView->SetCardData(card);
    _imgPosession->SetActive(GachaList::Choice::IsOwned(card));
    ImageResourceManager::LoadFromAB(
        ItemUtil::GetZavuveriIconPath(card ? card->Rarity() : 0, ItemUtil::IconSize::LARGE), _imgZavuveri);
}

void CharaSelectCardIcon::SetMarked(bool isMarked) { GachaList::Choice::Mark(*_charaIconView, isMarked); }

// Kept apart from Setup so that an icon takes no taps until the capsules have opened.
void CharaSelectCardIcon::AfterSetupUI(std::function<void()> onClickIcon) {
    _charaIconView->onClick = [onClickIcon = std::move(onClickIcon)](CharaIconView&) { onClickIcon(); };
    _charaIconView->onLongClick = [](CharaIconView& icon) { GachaList::Choice::OpenDetail(icon.cardData()); };
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Gacha/Multi/multigacha_chara_select_dialog", [](View&) {}, "multigacha");
}

void View::SetupUI(const std::vector<int32_t>& candidateCardBaseIds) {
    constexpr int32_t kRow = 4, kRowHeight = 136;
    // Rounds up to whole rows of four: 4 candidates give 7 / 4 = 1 row and the Medium size, 5 give
    // 8 / 4 = 2 rows and 136 more.
    const auto rows = static_cast<int32_t>(candidateCardBaseIds.size() + kRow - 1) / kRow;
    const auto size =
        static_cast<Common::Dialog::Size>(static_cast<int32_t>(Common::Dialog::Size::Medium) + (rows - 1) * kRowHeight);
    Setup(TextTable::GetText("multigacha_chara_select_title"), "", {}, size, false, false, {});
    // Closing without a decision would never call the model's Callback, and the draw would wait
    // on.
    SetEnabledWallTap(false);
    SetupButton(*_btnSelect, "common_decide", onClickSelect);
    ShowSelectButton(false);
    for (const int32_t id : candidateCardBaseIds) {
        auto* const icon = _cardIcon.Instantiate(_cells);
        icon->Setup(id);
        _cardIcons.emplace_back(icon);
    }
    StartRoutine(CharacterAnimationEvent());
}

Engine::Routine View::CharacterAnimationEvent() {
    constexpr float kBetween = 0.1f, kPhase = 0.3f;
    // A phase runs over all the icons before the next begins. With four of them it lasts 4 * 0.1 +
    // 0.3 = 0.7 seconds, so taps count after about 1.4.
    for (const char* phase : {"in", "open"}) {
        for (const auto& icon : _cardIcons) {
            icon->anim->SetTrigger(phase);
            co_await Engine::Seconds{kBetween};
        }
        co_await Engine::Seconds{kPhase};
    }
    for (const auto& icon : _cardIcons) {
        icon->AfterSetupUI([this, id = icon->CandidateCardBaseId()] {
            // Read at the tap and not when wired, so StopControl can silence the icons by clearing
            // onClickIcon.
            if (const auto callback = onClickIcon) callback(id);
        });
    }
}

void View::Mark(int32_t cardBaseId) {
    // Goes over every icon, so the mark of an earlier choice is taken away in the same pass.
    for (const auto& icon : _cardIcons) icon->SetMarked(icon->CandidateCardBaseId() == cardBaseId);
    ShowSelectButton(true);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->SetupUI(Own<Model>().CandidateCardBaseIds);
}

// The question above closes first; this dialog follows as soon as it is on top again.
void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    // Leaves before the handlers are set again, so the confirmed choice can't change while the
    // dialog closes.
    if (isDecided_) return OnClosed(0);
    OwnView<View>()->onClickSelect = [this] { OnClickSelect(); };
    OwnView<View>()->onClickIcon = [this](int32_t cardBaseId) { OnClickIcon(cardBaseId); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->onClickSelect = nullptr;
    OwnView<View>()->onClickIcon = nullptr;
}

void Control::OnClickIcon(int32_t cardBaseId) {
    if (cardBaseId == Own<Model>().SelectCardBaseId) return;
    Own<Model>().SelectCardBaseId = cardBaseId;
    OwnView<View>()->Mark(cardBaseId);
}

void Control::OnClickSelect() {
    const auto card = Util::Context::data().GetCardDataByBaseId(Own<Model>().SelectCardBaseId);
    ZLKIT::Scene::Manager::AddScene(
        "Gacha.Multi.CharaSelect.Confirm",
        std::make_shared<Question::Argument>(Question::Choice{
            .title = TextTable::GetText("multigacha_chara_select_confirm_title"),
            .detail = TextTable::GetText("multigacha_chara_select_confirm_detail", {card ? card->master()->name : ""}),
            .picture = card ? ItemUtil::GetCharaIconPath(card->baseId()) : "",
            .decided = [self = Engine::Ref<Control>(this)] {
                // The question's answer may come when this control has gone, hence the Ref and its
                // test.
                if (self) self->CallbackDecisionCharaSelect();
            }}));
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    // Without a decision the callback isn't called. With one, it gets the number only as the
    // dialog goes away, so what follows doesn't start beneath it.
    if (isDecided_) Own<Model>().Callback(Own<Model>().SelectCardBaseId);
}

}  // namespace Ivra::Scenes::Gacha::Multi::CharaSelect

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::CharaSelect::CharaSelectCardIcon)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::CharaSelect::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_chara_select_dialog", Ivra::Scenes::Gacha::Multi::CharaSelect::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::CharaSelect)
