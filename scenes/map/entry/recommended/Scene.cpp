/*
 * Asks the server for decks that cleared the quest, turns the answer into decks the client can
 * show, and offers them through four buttons. OnStart sends the request, and only a successful
 * answer creates the view, so the control can be running without one. Three buttons open the
 * ClearDeck overlay with decks kept here; the fourth requests an automatic deck and hands the
 * answer to AutoDeckEdit. The flags isOnTop_ and isOver_ put off leaving until this overlay has
 * control again.
 */
#include "scenes/map/entry/recommended/Scene.h"

#include <algorithm>
#include <utility>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/card/DeckCalls.h"
#include "api/master/Card.h"
#include "api/master/Quest.h"
#include "api/tutorial/TutorialDef.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "data/util/Extensions.h"
#include "data/util/SceneReserver.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/deck/automatic/AutoDeckEdit.h"
#include "scenes/deck/view/DeckView.h"
#include "scenes/map/entry/cleared/Argument.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map::Quest::Entry::RecommendTop {

using ClearDeck::DeckEditType;
using ClearDeck::DefaultTabType;
using Common::CardData;
using Common::DeckData;
using Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using ZLKIT::Scene::Manager;

namespace {

void Open(std::shared_ptr<ClearDeck::Argument> decks) {
    Manager::AddScene("Map.Quest.Entry.ClearDeck", std::move(decks), {}, true);
}

}  // namespace

View* View::Create() {
    // The four click handlers are still empty at this point; StartControl fills them and
    // StopControl empties them again.
    return CreateReady<View>("Prefabs/Map/recomm_dialog_top", [](View& view) {
        view.Setup(TextTable::GetText("quest_entry.recommend.title"), TextTable::GetText("quest_entry.recommend.msg"),
                   {}, Common::Dialog::Size::Default, false, {});
        SetupButton(*view.btnRecommend, "quest_entry_recommend_choose_btn_1", view.onClickRecommendDeck);
        SetupButton(*view.btnClearLog, "quest_entry_recommend_choose_btn_2", view.onClickClearLogDeck);
        SetupButton(*view.btnOtharClear, "quest_entry_recommend_choose_btn_3", view.onClickOtherPlayerDeck);
        SetupButton(*view.btnAutoEdit, "quest_entry_recommend_choose_btn_4", view.onClickAutoDeck);
    });
}

// Gives 0 when no battle or no quest is selected, and that 0 then goes into the requests and the
// lookup of suggested decks.
int32_t Control::QuestId() const {
    const auto battle = repository->selectedBattleData;
    return battle && battle->questData ? battle->questData->master->quest_id : 0;
}

void Control::OnStart() {
    // The flag is set by the same step that reads it, so a repeated OnStart sends no second
    // request. SetDeck relies on this, as it appends to otherDeckList_ without clearing it.
    if (!std::exchange(isAsked_, true)) RequestSelectClearDeck();
}

void Control::RequestSelectClearDeck() {
    // The answer may come after this control is gone, so the callback holds a Ref and tests it
    // before touching anything.
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (!self) return;
        if (!answer) return self->Leave();  // the player knows why
        self->Show(*answer);
    };
    IVKT::Common::Connect::Request(Http::Card::SelectClearedDeckRequest::Create(QuestId()), answered, false);
}

void Control::Show(const Http::Card::SelectClearedDeckResponse& answer) {
    SetDeck(answer);
    View* view = View::Create();
    view_ = view;
    // The automatic deck has no data of its own to test here, so its button depends on the
    // suggested decks as well.
    const bool isSuggested = recommendDeck_ || recommendDeck2_;
    view->btnRecommend->EnableButton(isSuggested);
    view->btnAutoEdit->EnableButton(isSuggested);
    view->btnClearLog->EnableButton(clearDeck_ || clearDeckMulti_);
    view->btnOtharClear->EnableButton(!otherDeckList_.empty());
    // An earlier StartControl found no view and returned before binding the handlers, so it has to
    // run again now that there is one.
    StartControl();
}

void Control::SetDeck(const Http::Card::SelectClearedDeckResponse& answer) {
    const auto& own = answer.my_cleared_deck;
    clearDeck_ = CreateDeck(own.empty() ? nullptr : own[0].get());
    clearDeckMulti_ = CreateDeck(own.size() < 2 ? nullptr : own[1].get());
    for (const auto& deck : answer.other_cleared_decks) {
        // Numbers come from the list's current length, so skipped null entries leave no gaps: of
        // three entries with the middle one null, the others become decks 1 and 2.
        if (deck) otherDeckList_.push_back(CreateOtherDeck(*deck, static_cast<int32_t>(otherDeckList_.size()) + 1));
    }
    if (const auto row = repository->GetRecommendDeckData(QuestId())) {
        recommendDeck_ = CreateDeckDataByCardId(row->GetCardIds(Game::RECOMMEND_DECK_TYPE_DEFAULT));
        recommendDeck2_ = CreateDeckDataByCardId(row->GetCardIds(Game::RECOMMEND_DECK_TYPE_TRIAL_LEADER));
    }
}

// Records the wish to leave first. Without control it stops there, and the next StartControl calls
// it again. With control it closes through the view's usual path, or directly through OnClosed
// when the request failed before a view existed.
void Control::Leave() {
    isOver_ = true;
    if (!isOnTop_) return;
    if (view_) return OnClickClose();
    OnClosed(-1);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    isOnTop_ = true;
    // Catches up on a Leave that came while this overlay had no control, before any handler is
    // bound.
    if (isOver_) return Leave();
    if (!view_) return;
    View& view = *OwnView<View>();
    view.onClickRecommendDeck = [this] { OnClickRecommendDeck(); };
    view.onClickClearLogDeck = [this] { OnClickClearLogDeck(); };
    view.onClickOtherPlayerDeck = [this] { OnClickOtharPlayerDeck(); };
    view.onClickAutoDeck = [this] { OnClickAutoDeck(); };
    using Tutorial::TutorialManager;
    if (TutorialManager::IsTutorialMainComplete() &&
        TutorialManager::CheckStartIngameTutorial(IngameTutorialDef::INGAME_TUTORIAL_DARK_1_1_START,
                                                  TutorialManager::Step2)) {
        scene_->enableBack = false;
    }
}

void Control::OnClickRecommendDeck() const {
    // With the trial list among the stacked scenes, the right tab opens first, which holds
    // recommendDeck2_, the trial leader deck.
    const bool isTrial = Util::SceneManagerExtension::GetStackScene("Map.EventListDialog.TrialCycle") != nullptr;
    Open(std::make_shared<ClearDeck::Argument>(DeckEditType::SampleDeck,
                                               isTrial ? DefaultTabType::Right : DefaultTabType::Left, recommendDeck_,
                                               recommendDeck2_, nullptr));
}

void Control::OnClickClearLogDeck() const {
    // Coming from a multiplayer room, the player sees the second recorded deck first, otherwise
    // the first one.
    const bool isRoom = Own<Model>().source == TransitionFrom::MultiRoomDeck;
    Open(std::make_shared<ClearDeck::Argument>(DeckEditType::LastClearDeck,
                                               isRoom ? DefaultTabType::Right : DefaultTabType::Left, clearDeck_,
                                               clearDeckMulti_, nullptr));
}

void Control::OnClickOtharPlayerDeck() const {
    Open(std::make_shared<ClearDeck::Argument>(DeckEditType::OtherDeckList, otherDeckList_, nullptr));
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    isOnTop_ = false;
    if (!view_) return;
    View& view = *OwnView<View>();
    view.onClickRecommendDeck = view.onClickClearLogDeck = view.onClickOtherPlayerDeck = view.onClickAutoDeck = nullptr;
}

// What the player no longer has is shown as it was then.
DeckPtr Control::CreateDeck(const Http::Card::Deck* recorded) const {
    if (!recorded) return nullptr;
    // The list has its full length from the start, so a card that is missing or has no master row
    // leaves a null in its slot and the others keep their places.
    std::vector<std::shared_ptr<CardData>> cards(DeckData::MAX_CARD_NUM);
    for (size_t slot = 0; slot < std::min(cards.size(), recorded->cards.size()); ++slot) {
        const auto& card = recorded->cards[slot];
        if (!card) continue;
        const auto own = repository->GetCardDataByCardId(card->card_id);
        // Prefers the player's present copy of the card over the recorded one. The clone is needed
        // because current_base_id is overwritten below, which must not reach the repository's own
        // record.
        auto record = std::make_shared<Http::Card::CardInfo>(
            Util::ObjectExtension::DeepClone(own && own->individual ? *own->individual : *card));
        record->current_base_id = card->current_base_id;
        const auto row = repository->GetCardBase(record->base_id);
        if (row) cards[slot] = std::make_shared<CardData>(std::move(record), row);
    }
    return std::make_shared<DeckData>(1, std::move(cards), recorded->equip_item_id);
}

// First the cards that the player has himself; the leader stays where he is.
DeckPtr Control::CreateOtherDeck(const Http::Card::Deck& recorded, int32_t deckNo) const {
    std::vector<std::shared_ptr<CardData>> cards;
    for (const auto& card : recorded.cards) {
        const auto row = card ? repository->GetCardBase(card->base_id) : nullptr;
        if (row) cards.push_back(std::make_shared<CardData>(card, row));
    }
    // Partitioning starts at the second card, and begin() + 1 is not valid on an empty list. The
    // order within both groups is kept: from A, B, C, D with only C owned comes A, C, B, D.
    if (!cards.empty()) {
        std::stable_partition(cards.begin() + 1, cards.end(), [this](const auto& card) {
            return repository->GetCardDataByEvolveId(card->BaseMaster->evolve_base_id) != nullptr;
        });
    }
    return std::make_shared<DeckData>(deckNo, std::move(cards), recorded.equip_item_id);
}

DeckPtr Control::CreateDeckDataByCardId(const std::vector<int32_t>& baseIds) const {
    // A null deck, unlike one without cards, tests false in Show and so leaves the buttons
    // disabled.
    if (baseIds.empty()) return nullptr;
    std::vector<std::shared_ptr<CardData>> cards;
    for (const int32_t id : baseIds) cards.push_back(CardData::GetMaxCard(id));
    return std::make_shared<DeckData>(1, std::move(cards), 0);
}

void Control::OnClickAutoDeck() {
    // Takes the handlers away so that no second click gets through while the request runs; the
    // answer gives them back.
    StopControl();
    IVKT::Scene::UI::Indicator::Start();
    // Leave suits either order here: if saving ends before control is back, it only sets isOver_
    // and StartControl finishes the job, and if later, it closes at once.
    const auto saved = [self = Engine::Ref<Control>(this)] {
        if (auto* list = Common::DeckView::GetInstance()) list->updateDeckView(nullptr);
        if (self) self->Leave();
    };
    const auto answered = [self = Engine::Ref<Control>(this), saved](const auto& answer, int32_t code,
                                                                     const std::string&) {
        // Runs even if this control is gone, since Execute gets everything it needs as arguments;
        // only the return of control depends on self.
        Common::DeckEdit::AutoDeckEdit::Execute(code, answer, saved);
        if (self) self->StartControl();
    };
    IVKT::Common::Connect::Request(Http::Card::RecommendDeckRequest::Create(QuestId()), answered, false, true);
}

void Control::OnOverrideDestroy() {
    // Called from the teardown, so the opener hears of the end whichever way the overlay was left.
    if (const auto callback = Own<Model>().recommendClosed) callback(true);
    Common::Dialog::Control::OnOverrideDestroy();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().source = argument->source;
    Own<Model>().recommendClosed = argument->recommendClosed;
}

}  // namespace Ivra::Scenes::Map::Quest::Entry::RecommendTop

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Entry::RecommendTop::View)
VIEW_TEMPLATE("Prefabs/Map/recomm_dialog_top", Ivra::Scenes::Map::Quest::Entry::RecommendTop::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Entry::RecommendTop)
