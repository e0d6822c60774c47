#include "scenes/lottery_rooms/type_select/Scene.h"

#include <algorithm>

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery_rooms/question/Scene.h"

namespace Ivra::Scenes::Gacha::Multi::TypeSelect {

using TextTable = ZLKIT::Text::Manager;

Lineup Model::GetSelectMultiGachaLineup() const {
    const auto chosen = std::ranges::find_if(
        MultiGachaLineups, [this](const Lineup& lineup) { return lineup->lineup_id == SelectLineupId; });
    return chosen == MultiGachaLineups.end() ? nullptr : *chosen;
}

void TypeSelectButton::Setup(const Http::MultiGacha::MultiGachaLineup& lineup) {
    Util::ImageResourceManager::LoadFromAB(lineup.button_image, imgIcon);
    _toggle->onValueChanged.AddListener(this, [this, id = lineup.lineup_id](bool isOn) {
        if (const auto callback = onValueChanged; isOn && callback) callback(id);
    });
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Gacha/Multi/multigacha_type_select_dialog", [](View&) {}, "multigacha");
}

void View::SetupUI(const std::vector<Lineup>& lineups) {
    constexpr size_t kRow = 5;
    const auto size = lineups.size() > kRow ? Common::Dialog::Size::MediumLarge : Common::Dialog::Size::Medium;
    Setup(TextTable::GetText("multigacha_type_select_title"), "", {}, size, false, false, {});
    SetEnabledWallTap(false);
    _txtExplain->SetText(TextTable::GetText("multigacha_type_select_detail"));
    SetupButton(*_btnSelect, "common_decide", onClickSelect);
    ShowSelectButton(false);
    for (size_t i = 0; i < _typeSelectButtons.size(); ++i) {
        const bool isUsed = i < lineups.size();
        _typeSelectButtons[i]->gameObject->SetActive(isUsed);
        if (!isUsed) continue;
        _typeSelectButtons[i]->Setup(*lineups[i]);
        _typeSelectButtons[i]->_toggle->SetGroup(types);
        _typeSelectButtons[i]->onValueChanged = [this](int32_t id) {
            if (const auto callback = onValueChanged) callback(id);
        };
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    OwnView<View>()->SetupUI(Own<Model>().MultiGachaLineups);
}

// The question above closes first; this dialog follows as soon as it is on top again.
void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    if (isDecided_) return OnClosed(0);
    OwnView<View>()->onClickSelect = [this] { OnClickSelect(); };
    OwnView<View>()->onValueChanged = [this](int32_t lineupId) { OnValueChanged(lineupId); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->onClickSelect = nullptr;
    OwnView<View>()->onValueChanged = nullptr;
}

void Control::OnValueChanged(int32_t lineupId) {
    Own<Model>().SelectLineupId = lineupId;
    OwnView<View>()->ShowSelectButton(true);
}

void Control::OnClickSelect() {
    const Lineup lineup = Own<Model>().GetSelectMultiGachaLineup();
    if (!lineup) return;
    ZLKIT::Scene::Manager::AddScene(
        "Gacha.Multi.TypeSelect.Confirm",
        std::make_shared<Question::Argument>(Question::Choice{
            .title = TextTable::GetText("multigacha_type_select_confirm_title"),
            .detail = TextTable::GetText("multigacha_type_select_confirm_detail", {lineup->lineup_name}),
            .picture = lineup->button_image,
            .decided = [self = Engine::Ref<Control>(this)] {
                if (self) self->CallbackDecisionTypeSelect();
            }}));
}

void Control::OnOverrideDestroy() {
    Common::Dialog::Control::OnOverrideDestroy();
    if (isDecided_) Own<Model>().Callback(Own<Model>().SelectLineupId);
}

}  // namespace Ivra::Scenes::Gacha::Multi::TypeSelect

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::TypeSelect::TypeSelectButton)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::TypeSelect::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_type_select_dialog", Ivra::Scenes::Gacha::Multi::TypeSelect::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::TypeSelect)
