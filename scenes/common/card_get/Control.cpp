/*
 * Leads the player through the gift as a chain of states, pushed on by animation events, the voice
 * and taps. Ready downloads and fills the view, Introduction drops the capsule, and a new card
 * then introduces itself. Luckup, one of two celebrations and Evolve follow where the gift calls
 * for them. The chain ends in Wait, where a tap closes the scene. All steps read the same Gift
 * from the model, which has to be there before OnStart.
 */
#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/tutorial/TutorialDef.h"
#include "assets/sound/VoicePlayer.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/common/card_get/Scene.h"
#include "scenes/common/celebration/Celebration.h"
#include "scenes/tutorial/TutorialManager.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Common::CardGet {

using Tutorial::TutorialManager;

namespace {

constexpr int32_t kLuckTutorial = IngameTutorialDef::INGAME_TUTORIAL_LUCK;

// Request and Play must name the same voice, so both get it from here.
std::string VoiceOf(const CardData& card) { return Engine::Format("cv_{0}", {card.master()->voice_id}); }

}  // namespace

void Control::OnCreate() { mode_ = ZLKIT::Common::Mode::create<State>(this); }

void Control::OnStart() {
    // A second start keeps the view and the state that are already there.
    if (view_) return;
    View* view = View::Create();
    view_ = view;
    view->eventReceiverAnimeCardGet->onEvent = [this](int32_t id) { OnCardGetEvent(id); };
    view->eventReceiverCardInfoDialog->onEvent = [this](int32_t id) { OnInfoDialogEvent(id); };
    // The lesson on luck isn't to be missed.
    const bool hasLesson = TutorialManager::CheckInGameTutorial(kLuckTutorial) && !GiftOf().isNewBadge;
    view->btnSkip->gameObject->SetActive(!hasLesson);
    // Comes last, since the work of Ready needs view_ and its event handlers.
    mode_->set(State::Ready);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickSkip = [this] { OnClickSkip(); };
}

// Null as well when the repository knows the card but has no individual data for it.
// AfterIntroduction then goes straight to Wait.
std::shared_ptr<CardData> Control::Owned() const {
    const auto owned = repository->GetCardDataByEvolveId(GiftOf().card->Family());
    return owned && owned->individual ? owned : nullptr;
}

std::shared_ptr<CardData> Control::Shown() const {
    const auto owned = Owned();
    // Only a higher rarity wins: an owned form of 5 is shown for a gift of 3, but at equal rarity
    // the gift's own card is.
    return owned && owned->Rarity() > GiftOf().card->Rarity() ? owned : GiftOf().card;
}

void Control::Ready_Init() {
    std::vector<std::string> names;
    // Takes in every form of the family, because the form shown, and the one before an evolution,
    // may differ from the gift's.
    for (const auto& [id, row] : repository->GetCardBaseAllEvolve(GiftOf().card->Family())) {
        for (std::string& file : Bone2DModel::FilesOf(id)) names.push_back(std::move(file));
        names.push_back(Util::ItemUtil::GetCharaIconPath(id));
        names.push_back(Util::ItemUtil::GetVoicePath(id));
    }
    // The download can outlast the scene; the reference then tests false and the callbacks do
    // nothing.
    const Engine::Ref<Control> self = this;
    Util::SceneResourceContainer::DownloadNotExistAsset(names, [self] {
        if (!self || !self->view_) return;
        const auto shown = self->Shown();
        // Without the voices voiceResource stays null, and StartVoice only waits its fixed time.
        if (VoicePlayer::IsDownloaded()) self->voiceResource = Util::SoundResource::Request(VoiceOf(*shown));
        self->OwnView<View>()->SetupCardData(self->GiftOf(), *shown, [self] {
            if (self) self->mode_->set(State::Introduction);
        });
    });
}

void Control::Introduction_Init() {
    constexpr int32_t capsules[] = {1, 1, 1, 2, 3, 4, 5};  // by rarity
    const int32_t rarity = std::clamp(GiftOf().card->Rarity(), 0, 6);
    // Rarity 4 gives capsule 3 and so "capsule_drop03". The clamp keeps the index inside the
    // table: a rarity of 9 is treated as 6 and gives "capsule_drop05".
    OwnView<View>()->animeCardGet->SetTrigger(Engine::Format("capsule_drop{0:00}", {capsules[rarity]}));
}

void Control::OnCardGetEvent(int32_t id) {
    enum { Opens = 0, HasOpened = 1, HasGotLuckier = 3 };
    View& view = *OwnView<View>();
    if (id == Opens) {
        view.animeCardInfoDialog->SetTrigger("info_in");
        view.SetEnableBone2DModel(true);
        view.objNewBadge->SetActive(GiftOf().isNewBadge);
    } else if (id == HasOpened) {
        // A new card goes on to its details and voice, through OnInfoDialogEvent. One that the
        // player had already skips both.
        if (GiftOf().isNewBadge) return view.animeCardInfoDialog->SetTrigger("detail");
        mode_->set(AfterIntroduction());
    } else if (id == HasGotLuckier) {
        const auto goOn = [self = Engine::Ref<Control>(this)] {
            if (self) self->mode_->set(self->AfterLuckup());
        };
        // When the lesson starts, it gets goOn to call later; otherwise goOn is called here, so
        // that the chain doesn't stop.
        if (!TutorialManager::CheckStartTutorial(kLuckTutorial, goOn)) goOn();
    }
}

void Control::OnInfoDialogEvent(int32_t id) {
    enum { HasEntered = 0, ShowsDetail = 1 };
    if (id == HasEntered) OwnView<View>()->StartAnimeReality(*Shown());
    if (id != ShowsDetail) return;
    if (!Shown()->master()->card_intro.empty()) OwnView<View>()->animeCardIntroduction->SetTrigger("entry");
    // The handle is kept so that OnClickClose can tell that the introduction is running, and stop
    // it.
    playVoice = StartRoutine(StartVoice());
}

Engine::Routine Control::StartVoice() {
    constexpr float default_voice_time = 2.5f;
    IVKT::Sound::SoundPlaybackPtr playback;
    if (voiceResource) {
        co_await voiceResource->CheckDone();
        playback = VoicePlayer::Play(VoiceOf(*Shown()), 1);
        if (playback && playback->IsValid()) OwnView<View>()->StartLipSync();
    }
    // The least time that the introduction stays. A voice of 4 seconds is waited for to its end,
    // while one of 1 second, or none, still takes 2.5.
    co_await Engine::Seconds{default_voice_time};
    while (playback && playback->IsValid()) co_await Engine::NextFrame{};
    // Cleared before the state changes, so a later tap isn't taken for one that cuts the
    // introduction short.
    playVoice = {};
    mode_->set(AfterIntroduction());
}

// What the player learns after the introduction; Wait for nothing.
Control::State Control::AfterIntroduction() const {
    if (!Owned()) return State::Wait;
    // A new card whose luck was 0 before has no rise to show and passes to AfterLuckup at once;
    // with 1 or more before, it gets Luckup too.
    return !GiftOf().isNewBadge || GiftOf().before_luk_num >= 1 ? State::Luckup : AfterLuckup();
}

void Control::Luckup_Init() {
    OwnView<View>()->animeCardIntroduction->SetTrigger("out");
    // Event 3 in OnCardGetEvent leads on from here.
    OwnView<View>()->animeCardGet->SetTrigger("card_luk_up");
}

Control::State Control::AfterLuckup() const {
    constexpr int32_t kHighest = 99;
    if (const auto owned = Owned()) {
        const int32_t before = GiftOf().before_luk_num, after = GiftOf().after_luk_num,
                      most = owned->BaseMaster->max_luk;
        // Both tests ask whether this gift crossed the mark, so a later gift doesn't celebrate it
        // again. With max_luk 50, going from 40 to 50 gives LuckFull if IsMaxLuk doesn't hold, but
        // 50 to 60 doesn't. LuckMax is tested first, so one gift brings one celebration at most.
        if (owned->IsMaxLuk(after) && before < kHighest) return State::LuckMax;
        if (after >= most && before < most) return State::LuckFull;
    }
    return HasEvolved() ? State::Evolve : State::Wait;
}

void Control::Celebrate(const char* scene) {
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t) {
        // Evolve is set in any case; Evolve_Init itself passes on to Wait when there is nothing to
        // show.
        if (self) self->mode_->set(State::Evolve);
    };
    ZLKIT::Scene::Manager::AddScene(scene, std::make_shared<Full::Argument>(Owned(), 0, closed), {}, true);
}

bool Control::HasEvolved() const {
    const Gift& gift = GiftOf();
    // An id of 0, the default, means that no earlier form was given.
    return gift.card->individual && gift.before_card_base_id > 0 && gift.before_card_base_id != gift.card->baseId();
}

void Control::Evolve_Init() {
    const auto before = HasEvolved() ? repository->GetCardBase(GiftOf().before_card_base_id) : nullptr;
    // Also ends here when the repository has no row for the earlier form.
    if (!before) return mode_->set(State::Wait);
    OwnView<View>()->onEvolveAttentionAction = [this] {
        OwnView<View>()->objEvolveAttension->SetActive(false);
        mode_->set(State::Wait);
    };
    OwnView<View>()->CreateAttentionDialog(CardData(nullptr, before), Shown());
}

// A tap cuts the introduction short, and closes when nothing comes after it.
void Control::OnClickClose() {
    if (mode_->isState(State::Wait)) return Dialog::Control::OnClickClose();
    // While the capsule falls, or during a later step, a tap does nothing.
    if (!playVoice.IsRunning()) return;
    VoicePlayer::Stop();
    // Left running, the routine would set the next state a second time.
    playVoice.Stop();
    const State next = AfterIntroduction();
    if (next == State::Wait) return Dialog::Control::OnClickClose();
    mode_->set(next);
}

void Control::OnClickSkip() {
    // Before the introduction this is all that skipping does, since OnClickClose ignores the tap
    // then.
    OwnView<View>()->Hurry();
    OnClickClose();
}

void Control::OnEnd() {
    VoicePlayer::Stop();
    if (voiceResource) voiceResource->Dispose();
    voiceResource = nullptr;
}

void Control::OnOverrideDestroy() {
    Dialog::Control::OnOverrideDestroy();
    // Called after the base class has finished, as the callback may open the scene for the next
    // card.
    if (const auto callback = GiftOf().callback) callback();
}

// May not close at once: it hurries the animations, and closes only where a tap would.
void Scene::CloseScene() { static_cast<Control&>(*control_).OnClickSkip(); }

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    // Copies just the Gift part of the argument, which GiftOf reads from then on.
    Own<Model>().gift = *argument;
}

}  // namespace Ivra::Scenes::Common::CardGet

REGISTER_SCENE(Ivra::Scenes::Common::CardGet)
