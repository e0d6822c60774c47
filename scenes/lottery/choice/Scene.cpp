#include "scenes/lottery/choice/Scene.h"

#include <algorithm>
#include <numeric>

#include "api/gacha/Gacha.h"
#include "api/gacha/SelectGacha.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/Connect.h"
#include "scenes/lottery/GachaExec.h"
#include "scenes/lottery/choice/candidates/Scene.h"

namespace Ivra::Scenes::GachaList::Choice {

using TextTable = ZLKIT::Text::Manager;
using ZLKIT::Scene::Manager;

View* View::Create() {
    auto* const view =
        ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/GachaSelect/gacha_select_edit", nullptr, "GachaChoice");
    view->Setup(TextTable::GetText("gacha_choice_title"), "", {}, Common::Dialog::Size::Default, false, {});
    view->SetEnabledWallTap(false);
    return view;
}

int32_t Control::Group() const { return Arg().selectGacha->gacha_group_id; }
std::vector<CardPtr> Control::Picks() const { return repository->GachaRepository().GetPickGachaCharas(Group()); }

void Control::SetPicks(std::vector<CardPtr> cards) {
    repository->GachaRepository().UpdatePickGachaCharas(Group(), std::move(cards));
}

void Control::OnStart() {
    if (view_) {
        UpdateChoiceCharasDisp();  // an overlay may have changed what the player has
        return;
    }
    View* const view = View::Create();
    view_ = view;
    const auto count = [](int32_t sum, const LineupPtr& lineup) { return sum + lineup->num_of_selection; };
    view->pickIcons->Setup(Arg().IsAllSelect ? Arg().rareSelection->num
                                             : std::accumulate(Arg().lineup.begin(), Arg().lineup.end(), 0, count),
                           Arg().IsAllSelect);
    view->pickIcons->SetLineups(Arg().lineup);
    for (const auto& place : view->pickIcons->Icons()) {
        place->onClick = [this](ChoiceIcon& icon) {
            if (!Arg().IsAllSelect && icon.Card()) OpenChoiceDetail(FamilyOf(icon.Card()));
        };
        place->onLongClick = [](ChoiceIcon& icon) { OpenDetail(icon.Card()); };
    }
    view->btnRecommend->gameObject->SetActive(!Arg().IsAllSelect && !Arg().recommendList.empty());
    view->btnRecommend->Setup(TextTable::GetText("gacha_choice_recommend"), [this] { OnClickRecommend(); });
    view->btnRestore->Setup(TextTable::GetText("gacha_button_restore"), [this] { OnClickRestore(); });
    view->draws->onClickGachaSingle = [this] { ConfirmGachaExec(true); };
    view->draws->onClickGachaMulti = [this] { ConfirmGachaExec(false); };
    UpdateChoiceCharasDisp();
    UpdateRestoreCharas();
}

void Control::ConfirmGachaExec(bool isSingle) {
    GachaExec::ConfirmGachaExec(
        {.screen = this, .lottery = Arg().selectGacha, .isSingle = isSingle, .picks = PickedFamilies()});
}

bool Control::IsComplete() const {
    return OwnView<View>()->pickIcons->IsFull() && (!Arg().IsAllSelect || Arg().normalSelection->IsComplete());
}

std::vector<int32_t> Control::PickedFamilies() const {
    std::vector<int32_t> ids;
    for (const CardPtr& card : Picks()) ids.push_back(FamilyOf(card));
    if (Arg().IsAllSelect) {
        const auto& others = Arg().normalSelection->saved;
        ids.insert(ids.end(), others.begin(), others.end());
    }
    return ids;
}

void Control::UpdateChoiceCharasDisp() {
    View& view = *OwnView<View>();
    view.pickIcons->SetCards(Picks());
    if (ChoiceIcon* const others = view.pickIcons->Others()) {
        others->SetSelectNum(Arg().normalSelection->saved.size(), Arg().normalSelection->num);
    }
    view.draws->SetupGachaButtons(*Arg().selectGacha, !IsComplete());
}

void Control::UpdateRestoreCharas() {
    if (Arg().IsAllSelect) {
        restoreCharas = Picks();
        std::erase_if(restoreCharas, &IsOwned);
    }
    SetupChoiceButton();
}

// Where everybody is picked, the picks are changed by beginning anew.
void Control::SetupChoiceButton() {
    View& view = *OwnView<View>();
    const bool isReset = Arg().IsAllSelect && (!Picks().empty() || !Arg().normalSelection->IsComplete());
    view.btnPick->Setup(TextTable::GetText(isReset ? "gacha_button_chara_all_reset" : "gacha_button_select"),
                        [this] { OnClickChoice(); });
    view.btnRestore->gameObject->SetActive(Arg().IsAllSelect && !isReset && !restoreCharas.empty());
}

void Control::OnClickChoice() {
    const std::vector<CardPtr> picks = Picks();
    const bool isReset = Arg().IsAllSelect && (!picks.empty() || !Arg().normalSelection->IsComplete());
    if (!isReset) return OpenChoiceDetail(OwnView<View>()->pickIcons->IsFull() ? FamilyOf(picks.front()) : 0);
    SetPicks({});
    Arg().normalSelection->UpdateSavedChara(Arg().restoreSelection->saved);
    UpdateChoiceCharasDisp();
    SetupChoiceButton();
}

void Control::OnClickRestore() {
    SetPicks(restoreCharas);
    UpdateChoiceCharasDisp();
    SetupChoiceButton();
    OpenChoiceDetail(0);
}

void Control::OpenChoiceDetail(int32_t focusedFamily) {
    const auto decided = [self = Engine::Ref<Control>(this)](const std::vector<int32_t>& others) {
        if (self && self->view_) self->OnDecided(others);
    };
    Manager::AddScene("GachaList.Choice.Detail",
                      Arg().IsAllSelect
                          ? std::make_shared<Detail::Argument>(Group(), Arg().rareSelection, Arg().normalSelection,
                                                               focusedFamily, decided)
                          : std::make_shared<Detail::Argument>(Group(), Arg().lineup, focusedFamily, decided));
}

void Control::OnDecided(const std::vector<int32_t>& others) {
    if (Arg().IsAllSelect) {
        std::vector<int32_t> rare;
        for (const CardPtr& card : Picks()) rare.push_back(FamilyOf(card));
        Arg().rareSelection->UpdateSavedChara(std::move(rare));
        Arg().normalSelection->UpdateSavedChara(others);
    }
    UpdateChoiceCharasDisp();
    UpdateRestoreCharas();
}

void Control::OnClickRecommend() {
    Common::Dialog::Buttons buttons = Common::Dialog::Button::OkCancel();
    buttons[1].text = TextTable::GetText("gacha_button_recommended");
    const auto answered = [self = Engine::Ref<Control>(this)](int32_t button) {
        if (self && self->view_ && button == 1) self->TakeRecommended();
    };
    Manager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                           TextTable::GetText("gacha_confirm_select_osusume_title"),
                                           TextTable::GetText("gacha_confirm_select_osusume"), answered,
                                           Common::Dialog::Size::Default, std::move(buttons)));
}

void Control::TakeRecommended() {
    std::vector<CardPtr> cards;
    std::vector<int32_t> families;
    for (const int32_t id : Arg().recommendList) {
        if (const auto card = Common::CardData::GetMaxCard(id)) {
            cards.push_back(card);
            families.push_back(FamilyOf(card));
        }
    }
    // They count once the server has them.
    Connect::RequestSelectGachaSave(Group(), families, [self = Engine::Ref<Control>(this), cards](const auto& answer) {
        if (!self || !self->view_ || !answer) return;
        self->SetPicks(cards);
        self->UpdateChoiceCharasDisp();
    });
}

}  // namespace Ivra::Scenes::GachaList::Choice

REGISTER_COMPONENT(Ivra::Scenes::GachaList::Choice::View)
VIEW_TEMPLATE("Prefabs/Gacha/GachaSelect/gacha_select_edit", Ivra::Scenes::GachaList::Choice::View)
REGISTER_SCENE(Ivra::Scenes::GachaList::Choice)
