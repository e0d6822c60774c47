/*
 * Loads the party's stamps, lays out the local player's decks on buttons and shows stamps at the
 * players' tabs. SetupStamp comes first: it connects the tabs and asks StampCache for the
 * pictures, whose callback builds the buttons and ends the loading. A click then shows the stamp
 * on this screen and sends it through Room. The stamps that come by themselves share ShowStamp
 * with the clicked ones, and that method keeps one hiding timer for each tab.
 */
#include "battle/dialogs/StampWindowView.h"

#include <algorithm>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Control.h"
#include "battle/flow/Room.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/PlayerTabLayout.h"
#include "data/cards/BattleData.h"
#include "data/context/Context.h"
#include "data/resources/StampCache.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "multiplay/session/UserProperty.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::Stamp::StampBtnView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::Stamp::StampWindowView)
VIEW_TEMPLATE("Prefabs/Battle/btn_btl_stamp", Ivra::Scenes::Battle::Stamp::StampBtnView)
VIEW_TEMPLATE("Prefabs/Battle/stamp_window", Ivra::Scenes::Battle::Stamp::StampWindowView)

namespace Ivra::Scenes::Battle::Stamp {

using Util::Stamp::StampCache;

StampBtnView* StampBtnView::Create(Engine::Transform* parent) {
    return ZLKIT::GUI::Manager::Create<StampBtnView>("Prefabs/Battle/btn_btl_stamp", parent, "Battle", "Stamp");
}

void StampBtnView::OnCreate() {
    btnStamp->onClick.Add([this] {
        // The callback and the id are both read at the click, so either can change later without
        // connecting the button again.
        if (OnClickStamp) OnClickStamp(stampId_);
    });
}

void StampBtnView::SetStamp(const Util::Stamp::StampCacheData* stamp) {
    // The id and the sprite are taken over and the pointer is not kept, so the caller's stamp need
    // not outlive the call.
    stampId_ = stamp ? stamp->StampId : 0;
    imgStamp->SetSprite(stamp ? stamp->StampSprite : nullptr);
    gameObject->SetActive(stamp != nullptr);
}

void StampWindowView::OnCreate() {
    _outsideWindowArea->onClick.Add([this] { CloseWindow(); });
    _closeStampButton->onClick.Add([this] { CloseWindow(); });
    _stampWindowAnimReceiver->onEvent = [this](int32_t id) {
        for (StampBtnView* button : _stampBtnView) {
            // Event 0 brings up the buttons that hold a stamp; any other event hides them all. The
            // buttons are null until the deck has been built, hence the test before.
            if (button) button->gameObject->SetActive(id == 0 && button->StampId() != 0);
        }
    };
}

void StampWindowView::SetupStamp() {
    _isLoading = true;
    for (int32_t i = 0; i < std::ssize(_stampWindowTabs); ++i) {
        // Clearing first keeps a second setup from leaving two listeners on a tab.
        _stampWindowTabs[i]->onValueChanged.Clear();
        _stampWindowTabs[i]->onValueChanged.Add([this, i](bool isOn) {
            // Switching a tab off fires too and is ignored. Decks count from 1, so the tab at
            // index 0 opens deck 1.
            if (isOn) SetupMyStampDeck(i + 1);
        });
    }
    StampCache& cache = StampCache::GetInstance();
    cache.ResetUnUseAll();
    _outsideWindowArea->gameObject->SetActive(false);
    _windowRoot->SetActive(false);
    // Other battles load nothing and create no buttons, so the waiting ends here at once.
    if (!Game().isMultiplay && !Game().BattleData->IsLive()) {
        _isLoading = false;
        return;
    }
    std::vector<int32_t> ids;
    for (const Player* player : Party().Players()) {
        // The subscript alone creates the tab's sound player in the map.
        _soundSinglePlayer[player->orderIndex];
        const bool hasStamps = player->property && !player->property->stamps.empty();
        // A player without stamps of his own falls back on the cache's list of deck ids.
        const auto own = hasStamps ? player->property->stamps : cache.GetStampDeckIdListAll();
        std::ranges::copy_if(own, std::back_inserter(ids), [](int32_t id) { return id > 0; });
    }
    // ShowStamp can show only what the cache holds, so the four automatic stamps are asked for
    // along with the players' own.
    ids.insert(ids.end(), {GREETING, THANKS, CHANGE_TARGET, DRAW_ASSIST});
    // The buttons are built before the flag falls, so whoever waits on IsLoading finds the deck
    // ready.
    cache.AddUserStampCache(this, std::move(ids), [this] {
        InitializeStampDeck();
        _isLoading = false;
    });
}

void StampWindowView::InitializeStampDeck() {
    for (size_t i = 0; i < ButtonNum; ++i) {
        // Buttons are created once and used again by a later setup.
        if (!_stampBtnView[i]) _stampBtnView[i] = StampBtnView::Create(_stampPositions[i]);
        _stampBtnView[i]->OnClickStamp = [this](int32_t id) { OnClickStamp(id); };
    }
    // The direct call below fills the first deck, which works even if this tab was on already and
    // nothing changed.
    _stampWindowTabs[0]->SetOnSilently(true);
    SetupMyStampDeck(1);
}

void StampWindowView::SetupMyStampDeck(int32_t deckNo) {
    const auto deck = Util::Context::data().UserStampDeckRepository().GetDeck(deckNo);
    bool isEmpty = true;
    for (size_t i = 0; i < ButtonNum; ++i) {
        // A missing deck, a short one and an id of 0 all leave the button empty. With ids 5 and 0
        // the first button shows stamp 5 and the other eleven go.
        const bool hasStamp = deck && i < deck->StampIds.size() && deck->StampIds[i] > 0;
        const auto stamp = hasStamp ? StampCache::GetInstance().GetStampByCache(deck->StampIds[i]) : nullptr;
        if (_stampBtnView[i]) _stampBtnView[i]->SetStamp(stamp.get());
        // The notice follows what could be shown: a deck whose stamps are all absent from the
        // cache counts as empty.
        isEmpty &= !stamp;
    }
    _emptyNotice->SetActive(isEmpty);
}

void StampWindowView::OnClickStampWindowBtn(int32_t controlState) {
    using State = Control::State;
    const auto state = static_cast<State>(controlState);
    const int32_t tab = GetPlayerTabIndex();
    if (state == State::BattleStart || state == State::BattleRestart) {
        GreetingStamp(tab);
        // The greeting goes out as id 0 with a flag of its own, and the thanks likewise with the
        // other flag.
        Room::SendStamp(0, tab, true, false);
    } else if (state >= State::WaveStart && state <= State::WaveEnd) {
        SetWindow(!isOpen_);
    } else if (state == State::BattleEnd && Game().IsWin) {
        ThanksStamp(tab);
        Room::SendStamp(0, tab, false, true);
    }
}

void StampWindowView::CloseWindow() {
    // The test keeps a closed window from getting the trigger to leave.
    if (isOpen_) SetWindow(false);
}

void StampWindowView::SetWindow(bool isOpen) {
    const Player* self = Party().LocalPlayer();
    const bool hasStamps = Game().BattleData->IsLive() || (self && self->MultiSyncIndex >= 1);
    const char* from = isOpen ? "stamp_wait" : "stamp_wait_entry";
    // A request made in the middle of another animation is dropped, and isOpen_ stays as it was.
    // An animator at 0.4 of a state other than the one to start from refuses; one that has reached
    // 1 accepts.
    const bool isMoving = !_stampWindowAnimator->CurrentState().empty() && !_stampWindowAnimator->IsInState(from) &&
                          _stampWindowAnimator->NormalisedTime() < 1;
    if (!hasStamps || isMoving) return;
    isOpen_ = isOpen;
    Game().OpenStampWindow = isOpen;
    _outsideWindowArea->gameObject->SetActive(isOpen);
    _windowRoot->SetActive(isOpen);
    _stampWindowAnimator->SetTrigger(isOpen ? "entry" : "out");
    Game().view->foreView->MenuBtnView->StampWindowButtonImageChange(isOpen);
}

int32_t StampWindowView::GetPlayerTabIndex() {
    const Player* self = Party().LocalPlayer();
    // -1 stands for no tab, when there is no local player or his place lies outside the party.
    return self && self->orderIndex >= 0 && self->orderIndex < Party().PlayerNum() ? self->orderIndex : -1;
}

void StampWindowView::OnClickStamp(int32_t id) {
    const int32_t tab = GetPlayerTabIndex();
    // The sender's own screen shows the stamp directly, without waiting for the room.
    DisplayStamp(id, tab);
    Room::SendStamp(id, tab, false, false);
}

void StampWindowView::DisplayStampWhenChangeTarget() {
    const int32_t tab = GetPlayerTabIndex();
    DisplayStampChangeTarget(tab);
    Room::SendTargetChange(tab);
}

void StampWindowView::DisplayStamp(int32_t id, int32_t tabIndex) {
    // The sound depends on the stamp having appeared. The automatic stamps call ShowStamp
    // themselves and so stay silent.
    if (ShowStamp(tabIndex, id)) StartRoutine(PlaySound(id, tabIndex));
}

bool StampWindowView::ShowStamp(int32_t tabIndex, int32_t id) {
    const Player* self = Party().LocalPlayer();
    const auto stamp = StampCache::GetInstance().GetStampByCache(id);
    PlayerTabLayout* tabs = UiView().playerTabLayout;
    auto* place = tabs ? tabs->GetStampObject(tabIndex) : nullptr;
    if (!self || self->MultiSyncIndex < 1 || !stamp || !place || !place->root || !place->image) return false;
    place->SetActive(false);  // a new stamp appears anew
    place->image->SetSprite(stamp->StampSprite);
    place->image->SetEnabled(true);
    place->SetActive(true);
    // The old timer has to stop first. With stamps at 0 and 2 seconds, it would hide the second
    // one at 3; now that one stays until 5.
    hiding_[tabIndex].Stop();
    hiding_[tabIndex] = StartRoutine(HideStamp(tabIndex));
    return true;
}

// It lies over the party's hit points.
Engine::Routine StampWindowView::HideStamp(int32_t tabIndex) {
    co_await Engine::Seconds{3};
    // The layout is fetched after the wait, since it may have gone or changed during those three
    // seconds.
    PlayerTabLayout* const tabs = UiView().playerTabLayout;
    if (auto* const place = tabs ? tabs->GetStampObject(tabIndex) : nullptr) place->SetActive(false);
}

Engine::Routine StampWindowView::PlaySound(int32_t id, int32_t tabIndex) {
    const auto stamp = Util::Context::data().StampRepository().GetStampData(id);
    // Both the stamp's data and the cache must have the sound; otherwise the routine ends quietly.
    if (!stamp || !stamp->HasSe() || !StampCache::GetInstance().GetStampSEByCache(id)) co_return;
    _soundSinglePlayer[tabIndex].Play(stamp->SeName, 0);
}

}  // namespace Ivra::Scenes::Battle::Stamp
