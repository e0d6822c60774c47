/*
 * Runs the stamps' editor from the server's answer to the saved decks. The start asks for the
 * stamps, stores them in the repositories, downloads missing files and only then copies the decks
 * into decks_. Taps change this copy and selected_, and Refresh draws both. Saving sends the copy;
 * leaving compares it with the stored decks and asks if they differ. Callbacks that can come late
 * hold a Ref to the control and test it first, since the overlay may be gone by then.
 */
#include "scenes/stamps/editor/Scene.h"

#include <algorithm>

#include "api/stamp/Stamp.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/shell/Entrance.h"
#include "scenes/stamps/editor/Connect.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

using TextTable = ZLKIT::Text::Manager;
using Color = Dialog::Button::Color;

namespace {

// A new manager for each use; the decks themselves live in the repository of the context.
StampUserDataManager PlayersStamps() { return StampUserDataManager(Util::Context::data().UserStampDeckRepository()); }

// The callback gets the index of the pressed button in the order of the list given here.
void AskAboutStamps(const char* title, const char* message, Dialog::Buttons buttons, Dialog::Closed closed) {
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(TextTable::GetText(title), TextTable::GetText(message), std::move(closed),
                                           Dialog::Size::MediumLarge, std::move(buttons)));
}

Dialog::Button Choice(Color color, const char* text) { return {.color = color, .text = TextTable::GetText(text)}; }

}  // namespace

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Stamp/stamp_editor",
        [](View& view) {
            view.Setup(TextTable::GetText("deck_edit_stamp_title"), "", {}, Dialog::Size::Large, false, {});
            SetupButton(*view._btnRelease, "deck_edit_release", view.onClickRelease);
            SetupButton(*view._btnSave, "deck_edit_update", view.onClickSave);
        },
        "Stamp.Edit");
}

void Control::OnInit() {
    Dialog::Control::OnInit();
    buttonClickedIndex = 0;
}

void Control::OnStart() {
    // A second start keeps the view and sends no second request.
    if (view_) return;
    view_ = View::Create();
    const bool isForShop = Own<Model>().IsRequireShopStamp;
    Connect::RequestStamp(isForShop, [self = Engine::Ref<Control>(this), isForShop](const auto& answer) {
        if (!self) return;
        auto& stamps = self->repository->StampRepository();
        // The repositories are filled before Setup, which asks them whether there is a deck, and
        // before the lists are made, which read who has which stamp.
        stamps.UpdateUserHasStampData(answer.stamp_ids);
        // Without the request for the shop the answer's shop ids aren't taken over, so what was
        // known as purchasable stays.
        if (isForShop) stamps.UpdateAvailablePurchaseStampData(answer.shop_stamp_ids);
        self->repository->UserStampDeckRepository().Update(answer.stamp_decks);
        self->Setup();
    });
}

// Whoever has no deck that could be shown begins with three empty ones, and knows it.
void Control::Setup() {
    if (!repository->UserStampDeckRepository().IsUserStampDeckEmpty()) return LoadStamps();
    AskAboutStamps("deck_edit_stamp_title", "deck_edit_stamp_save_data_error_msg", {Dialog::Button::Close()},
                   [self = Engine::Ref<Control>(this)](int32_t) {
                       // The message only delays the loading: whichever way it is closed, the
                       // editor goes on.
                       if (self) self->LoadStamps();
                   });
}

void Control::LoadStamps() {
    std::vector<std::string> files;
    // True whatever the model says: the files of purchasable stamps are fetched too, even if
    // ShowStamps then leaves those stamps out.
    for (const auto& stamp : StampUserDataManager::CreateUserHaveStampList(true)) {
        files.push_back(stamp.ImageFileName());
        // Not every stamp has a sound. The name comes without its ending, which the download needs
        // and PlaySample doesn't.
        if (const std::string sound = stamp.SeFileName(); !sound.empty()) files.push_back(sound + ".acb");
    }
    Util::SceneResourceContainer::DownloadNotExistAsset(files, [self = Engine::Ref<Control>(this)] {
        if (self && self->view_) self->ShowStamps();
    });
}

void Control::ShowStamps() {
    // From here on decks_ isn't empty. The handlers that call Deck() are set below, after it,
    // because its at() throws on an empty list.
    decks_ = PlayersStamps().CreateUserDeckList();
    View& view = *OwnView<View>();
    const auto play = [this](const StampDeckDetailData& stamp) { PlaySample(stamp.SeFileName()); };
    view.stampDeckView->SetPressEvents(
        [this](const StampDeckDetailData& stamp) { OnPressDeckStamp(stamp.StampDeckIndex); }, play);
    view.stampDeckView->onSelectDeck = [this](int32_t index) { OnSelectDeck(index); };
    view.stampCollectionView->onPressStamp = [this](const StampDeckDetailData& stamp) {
        OnPressCollectionStamp(stamp);
    };
    view.stampCollectionView->onLongPressStamp = play;
    const bool isShopStampDisp = Own<Model>().IsShopStampDisp;
    const auto stamps = StampUserDataManager::CreateUserHaveStampList(isShopStampDisp);
    // The hint about pale stamps is added only if at least one stamp in the shown list is for
    // sale.
    const auto isOnSale = [](const StampDeckDetailData& stamp) { return stamp.Status == StampIconStatus::NotHave; };
    view._textStampNotice->SetText(
        TextTable::GetText("deck_edit_stamp_long_press_notice") +
        (std::ranges::any_of(stamps, isOnSale) ? TextTable::GetText("deck_edit_stamp_notice") : ""));
    // Must come before Refresh, which marks the stamps that the collection has been given here.
    view.stampCollectionView->ScrollSetup(stamps);
    Refresh();
}

void Control::Refresh() {
    const View& view = *OwnView<View>();
    for (size_t i = 0; i < decks_.size(); ++i) {
        // Only the shown deck gets the picked place; the others get -1, which stands for none.
        view.stampDeckView->_stampDeckDetails[i]->UpdateDeck(decks_[i],
                                                             static_cast<int32_t>(i) == deckIndex_ ? selected_ : -1);
    }
    view.stampDeckView->ChangeSelectDeck(deckIndex_);
    view.stampCollectionView->UpdateStatus(Deck());
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    View& view = *OwnView<View>();
    view.onClickClose = [this] { Leave(); };
    view.onClickRelease = [this] { OnClickRelease(); };
    view.onClickSave = [this] {
        // Until the decks are loaded a tap does nothing; the request would otherwise read decks
        // that aren't there.
        if (!decks_.empty()) Save();
    };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    // Taps on these two do nothing while the control is stopped; StartControl sets them anew.
    OwnView<View>()->onClickRelease = OwnView<View>()->onClickSave = nullptr;
}

// Changing the deck.

void Control::OnSelectDeck(int32_t index) {
    deckIndex_ = index;
    // The picked place belongs to the deck that was shown, and would otherwise point into the new
    // one.
    selected_ = -1;
    Refresh();
}

void Control::OnPressDeckStamp(int32_t place) {
    // Takes the pick and clears it in one step, so each second tap ends the picking. Tapping 2 and
    // then 5 swaps these places; tapping 2 twice only drops the pick. Empty places can be picked
    // and swapped as well.
    const int32_t picked = std::exchange(selected_, -1);
    if (picked < 0) {
        selected_ = place;
    } else if (picked != place) {
        Deck().SwitchStampData(picked, place);
    }
    Refresh();
}

void Control::OnPressCollectionStamp(const StampDeckDetailData& stamp) {
    // Returns before the pick is touched, so it is still there if the player stays.
    if (stamp.Status == StampIconStatus::NotHave) return AskForShop();
    const int32_t place = Deck().PlaceOf(stamp.StampId);
    const int32_t picked = std::exchange(selected_, -1);
    // Already in the deck while another place is picked: with the stamp at 1 and the pick at 3,
    // the two change places, so the stamp is never in the deck twice.
    if (place >= 0 && picked >= 0 && picked != place) {
        Deck().SwitchStampData(picked, place);
    } else if (place >= 0) {
        // Already in the deck with nothing else picked: the tap takes it out and leaves a gap, and
        // the other stamps keep their places.
        Deck().StampIds[static_cast<size_t>(place)] = StampDeckData::EMPTY_ID;
    } else {
        // A new stamp replaces the one at the picked place, or else goes to the first empty one.
        // In a full deck without a pick free is -1 and nothing changes.
        const int32_t free = picked >= 0 ? picked : Deck().PlaceOf(StampDeckData::EMPTY_ID);
        if (free >= 0) Deck().StampIds[static_cast<size_t>(free)] = stamp.StampId;
    }
    Refresh();
}

void Control::OnClickRelease() {
    if (decks_.empty()) return;
    AskAboutStamps("deck_edit_stamp_title", "deck_edit_stamp_release_conform",
                   {Choice(Color::Red, "common_ok"), Choice(Color::Brown, "common_cancel")},
                   [self = Engine::Ref<Control>(this)](int32_t index) {
                       if (!self || index != 0) return;
                       // Empties the shown deck alone, and only in the copy; the stored one stays
                       // until the player saves.
                       std::ranges::fill(self->Deck().StampIds, StampDeckData::EMPTY_ID);
                       self->selected_ = -1;
                       self->Refresh();
                   });
}

// Leaving.

void Control::AskForShop() {
    if (!Map::Entrance::Exists("Shop")) return Map::Entrance::SayClosed();
    AskAboutStamps("deck_edit_stamp_alert_move_shop_title", "deck_edit_stamp_alert_move_shop_msg",
                   Dialog::Button::OkCancel(), [self = Engine::Ref<Control>(this)](int32_t index) {
                       // Of these buttons it is index 1 that goes on, unlike in OnClickRelease,
                       // whose own list has the consent at 0.
                       if (!self || index != 1) return;
                       // Set before Leave, so that it outlasts the question about unsaved decks
                       // and Close can still read it.
                       self->isShopNext_ = true;
                       self->Leave();
                   });
}

void Control::Save() {
    PlayersStamps().SaveDeck(decks_, [self = Engine::Ref<Control>(this)] {
        // Closes only after the save has succeeded and the cache is reloaded; after a refusal the
        // editor stays open with its changes.
        if (self) self->Close();
    });
}

void Control::Leave() {
    const auto isSaved = [](const StampDeckData& deck) { return PlayersStamps().IsEqualSaveData(deck); };
    // Before the decks are loaded the list is empty, all_of is true, and the editor closes without
    // a question.
    if (std::ranges::all_of(decks_, isSaved)) return Close();
    AskAboutStamps("deck_edit_stamp_title", "deck_edit_stamp_alert_member_is_not_saved",
                   {Choice(Color::Red, "deck_edit_alert_save"), Choice(Color::Brown, "deck_edit_alert_Interruption"),
                    Choice(Color::Brown, "common_close")},
                   [self = Engine::Ref<Control>(this)](int32_t index) {
                       if (!self) return;
                       if (index == 0) return self->Save();
                       if (index == 1) return self->Close();
                       // Any other answer means staying, so a later Leave mustn't end in the shop.
                       self->isShopNext_ = false;
                   });
}

// The back key loses no more than the close button does.
void Control::OnBack() { Leave(); }

void Control::Close() {
    if (isShopNext_) return IVKT::Scene::SceneBase::ChangeSceneTransition("Shop", {}, nullptr, {}, true);
    OnClickClose();
}

void Control::OnOverrideDestroy() {
    // A sample that still plays would otherwise go on after the overlay has closed.
    if (soundPlayback_) soundPlayback_->Stop();
    Dialog::Control::OnOverrideDestroy();
}

// Sounds.

void Control::PlaySample(const std::string& seName) {
    if (seName.empty()) return;
    if (soundPlayback_) soundPlayback_->Stop();
    // The name and the resource change together, so whoever finds its own resource still in
    // soundResource_ also finds the right name here.
    sampleName_ = seName;
    soundResource_ = IVKT::Sound::SoundResource::Request(seName);
    StartRoutine(PlayWhenLoaded());
}

Engine::Routine Control::PlayWhenLoaded() {
    // The local copy remembers which request this routine waits for, as the member may change
    // during the wait.
    const auto sound = soundResource_;
    co_await sound->CheckDone();
    // Another one may have been asked for meanwhile.
    if (sound == soundResource_) soundPlayback_ = SePlayer::Play(sampleName_, 0);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().closed = argument->closed;
    Own<Model>().IsRequireShopStamp = argument->isRequiredShopStamp;
    Own<Model>().IsShopStampDisp = argument->isShopStampDisp;
}

}  // namespace Ivra::Scenes::Common::Stamp::Edit

REGISTER_COMPONENT(Ivra::Scenes::Common::Stamp::Edit::View)
VIEW_TEMPLATE("Prefabs/Stamp/stamp_editor", Ivra::Scenes::Common::Stamp::Edit::View)
REGISTER_SCENE(Ivra::Scenes::Common::Stamp::Edit)
