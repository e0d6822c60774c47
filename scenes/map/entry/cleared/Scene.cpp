#include "scenes/map/entry/cleared/Scene.h"

#include "api/card/DeckCalls.h"
#include "api/master/Quest.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/deck/Arguments.h"
#include "scenes/deck/view/DeckDetailView.h"
#include "scenes/detail/Argument.h"

namespace Ivra::Scenes::Map::Quest::Entry::ClearDeck {

using Common::DeckView;
using TextTable = ZLKIT::Text::Manager;
using ZLKIT::Scene::Manager;

namespace {

struct Words {
    const char *title, *note, *button;
};

Words WordsFor(DeckEditType type) {
    constexpr const char *kEdit = "quest_entry_btn_take_deck", *kTake = "quest_entry_btn_take_over";
    switch (type) {
        case DeckEditType::SampleDeck:
            return {"quest_recommendr_deck_title", "quest_entry_others_deck_msg", kEdit};
        case DeckEditType::OtherDeckList:
            return {"quest_entry_others_deck_title", "quest_entry_others_deck_msg", kEdit};
        case DeckEditType::LastClearDeck:
            return {"quest_entry_clear_deck_title", "quest_entry_last_deck_msg", kTake};
        case DeckEditType::RecommendDeck:
            return {"quest_entry_recommend_choose_btn_4", "quest_entry_clear_deck_msg", kTake};
        case DeckEditType::RecommendDeckAggregateErr:
            return {"quest_entry_recommend_choose_btn_4", "quest_entry_others_deck_msg_error_aggregate", kTake};
        case DeckEditType::RecommendDeckServerErr:
            break;
    }
    return {"quest_entry_recommend_choose_btn_4", "quest_entry_others_deck_msg_error_server", kTake};
}

// A party without its leader is none.
bool IsValid(const Argument::DeckPtr& deck) { return deck && !deck->cards.empty() && deck->cards.front(); }

}  // namespace

View* View::Create(DeckEditType type) {
    return CreateReady<View>("Prefabs/Map/starting_deck_recomm_pop", [type](View& view) {
        const Words words = WordsFor(type);
        view.Setup(TextTable::GetText(words.title), "", {}, Common::Dialog::Size::Default, false, {});
        view.txtNote->SetText(TextTable::GetText(words.note));
        SetupButton(*view.btnDeckEdit, words.button, view.onClickDeckEdit);
        view.toggleRoot->SetActive(false);
        const auto listen = [&view](Engine::Toggle& toggle, size_t tab) {
            toggle.onValueChanged.AddListener(&view, [&view, tab](bool isOn) {
                if (const auto callback = view.onClickTab; callback && isOn) callback(tab);
            });
        };
        listen(*view.tabLeft, 0);
        listen(*view.tabRight, 1);
    });
}

void View::SetTabs(const char* left, const char* right, const std::vector<Argument::DeckPtr>& decks, size_t chosen) {
    toggleRoot->SetActive(true);
    txtLeft->SetText(TextTable::GetText(left));
    txtRight->SetText(TextTable::GetText(right));
    tabLeft->SetInteractable(!decks.empty() && IsValid(decks[0]));
    tabRight->SetInteractable(decks.size() > 1 && IsValid(decks[1]));
    (chosen == 0 ? tabLeft : tabRight)->SetOnSilently(true);
}

void View::ShowDeck(const Common::DeckData& deck) {
    if (deck_view) return deck_view->updateDeckView(&deck);
    const auto press = [this](const Common::DeckCardData& card) {
        if (const auto callback = onClickDeckCardIcon) callback(card);
    };
    const auto ready = [self = Engine::Ref<View>(this), shown = std::make_shared<Common::DeckData>(deck)] {
        if (self && self->deck_view) self->deck_view->updateDeckView(shown.get());
    };
    deck_view = DeckView::ViewDeck(transDeckViewRoot, press, nullptr, ready, true);
}

void View::ShowDecks(std::vector<Argument::DeckPtr> decks) {
    const auto press = [this](const Common::DeckCardData& card) {
        if (const auto callback = onClickDeckCardIcon) callback(card);
    };
    const auto fix = [this](const Argument::DeckPtr& deck) {
        if (const auto callback = onDeckListScrollFix) callback(deck);
    };
    const auto ready = [decks = std::move(decks)](DeckView* list) { list->switchDeckViewList(decks); };
    DeckView::ViewDeckList(transDeckViewRoot, press, nullptr, nullptr, fix, nullptr, ready, true);
}

void View::TakeDeckViewBack() {
    if (lent) DeckView::RestoreDeckView(lent);
    lent = nullptr;
}

void Control::OnStart() {
    if (view_) return OwnView<View>()->TakeDeckViewBack();
    View* view = View::Create(Shown().editType);
    view_ = view;
    const auto& decks = Shown().deckList;
    if (Shown().editType == DeckEditType::OtherDeckList) {
        select_other_deck_data = decks.front();
        return view->ShowDecks(decks);
    }
    const bool hasLeft = !decks.empty() && IsValid(decks[0]), hasRight = decks.size() > 1 && IsValid(decks[1]);
    const size_t chosen = hasRight && (!hasLeft || Shown().defaultTabType == DefaultTabType::Right) ? 1 : 0;
    if (Shown().editType == DeckEditType::LastClearDeck) {
        view->SetTabs("quest_entry_clear_deck_tab_solo", "quest_entry_clear_deck_tab_multi", decks, chosen);
    } else if (hasLeft && hasRight) {
        view->SetTabs("quest_entry_rcmd_deck_tab_default", "quest_entry_rcmd_deck_tab_trial_leader", decks, chosen);
    }
    OnClickTab(chosen);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    View& view = *OwnView<View>();
    view.onClickDeckEdit = [this] { OnClickDeckEdit(); };
    view.onClickTab = [this](size_t tab) { OnClickTab(tab); };
    view.onClickDeckCardIcon = [this](const auto& card) { OnClickDeckCardIcon(card); };
    view.onDeckListScrollFix = [this](const auto& deck) { select_other_deck_data = deck; };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    if (!view_) return;
    View& view = *OwnView<View>();
    view.onClickDeckEdit = nullptr;
    view.onClickTab = nullptr;
    view.onClickDeckCardIcon = nullptr;
    view.onDeckListScrollFix = nullptr;
}

void Control::OnClickTab(size_t tab) {
    if (tab >= Shown().deckList.size() || !Shown().deckList[tab]) return;
    tab_ = tab;
    select_other_deck_data = Shown().deckList[tab];
    OwnView<View>()->ShowDeck(*select_other_deck_data);
}

void Control::OnClickDeckEdit() {
    if (!select_other_deck_data) return;
    switch (Shown().editType) {
        case DeckEditType::SampleDeck:
        case DeckEditType::OtherDeckList:
            OwnView<View>()->LendDeckView();
            return Manager::AddScene("Common.DeckEdit",
                                     std::make_shared<Common::DeckEdit::Argument>(select_other_deck_data, nullptr), {},
                                     true);
        case DeckEditType::LastClearDeck:
            return RequestSetClearedDeck();
        default:
            break;
    }
    OwnView<View>()->onClickDeckEdit = nullptr;  // once
    OnClickClose();
    if (const auto callback = Shown().callback) callback(1);
}

void Control::RequestSetClearedDeck() {
    const auto battle = repository->selectedBattleData;
    if (!battle || !battle->questData) return;
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (!answer || !self) return;
        self->repository->UpdateDeckData(answer->deck);
        self->is_close_to_entry_dialog = true;
        self->OnClickClose();
    };
    IVKT::Common::Connect::Request(
        Http::Card::SetClearedDeckRequest::Create(repository->selectedDeckNo(), battle->questData->master->quest_id,
                                                  static_cast<int32_t>(tab_) + 1),
        answered, false);
}

void Control::OnClickDeckCardIcon(const Common::DeckCardData& card) const {
    if (!card.CardData) return;
    const bool isForeign =
        Shown().editType == DeckEditType::SampleDeck || Shown().editType == DeckEditType::OtherDeckList;
    Manager::AddScene("Common.Charadetail",
                      std::make_shared<Common::Charadetail::Argument>(Common::Charadetail::Options{
                          .card = card.CardData, .enableHowToGet = isForeign, .enableInfoButton = true}),
                      {}, true);
}

void Control::OnClosed(int32_t index) {
    if (is_close_to_entry_dialog) CloseAllPopUp({"Map.Quest.Multi.Room.Deck", "Map.Quest.Entry"});
    Common::Dialog::Control::OnClosed(index);
}

void Control::OnOverrideDestroy() {
    if (Shown().editType == DeckEditType::OtherDeckList) DeckView::ReplaceParent(true);
    Common::Dialog::Control::OnOverrideDestroy();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.editType = argument->editType;
    model.defaultTabType = argument->defaultTabType;
    model.deckList = argument->deckList;
    model.callback = argument->callback;
}

}  // namespace Ivra::Scenes::Map::Quest::Entry::ClearDeck

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Entry::ClearDeck::View)
VIEW_TEMPLATE("Prefabs/Map/starting_deck_recomm_pop", Ivra::Scenes::Map::Quest::Entry::ClearDeck::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Entry::ClearDeck)
