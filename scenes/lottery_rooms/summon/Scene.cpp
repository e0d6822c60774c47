/*
 * Plays one player's draw from a shared lottery: he picks a type, then a card from the candidates
 * the server names, taps, and goes on to the result. The view drives this by watching its
 * animation, and in certain states calls back to the control to open a dialog. The control sends
 * the choice to the server and confirms it to the view, which lets the animation go on. An
 * interrupted draw takes the same path but skips the choice of type if that was already made.
 */
#include "scenes/lottery_rooms/summon/Scene.h"

#include "api/gacha/Gacha.h"
#include "assets/sound/BgmPlayer.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/Argument.h"
#include "scenes/lottery/GachaUtil.h"
#include "scenes/lottery/result/Scene.h"
#include "scenes/lottery_rooms/MultiGachaUtil.h"
#include "scenes/lottery_rooms/chara_select/Scene.h"
#include "scenes/lottery_rooms/type_select/Scene.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"

namespace Ivra::Scenes::Gacha::Multi::Summon {

using Util::Context;
using ZLKIT::Scene::Manager;

namespace {

// How the stage and the capsule behave, step by step.
const std::vector<int32_t> kEffectTypes = {1, 2, 2, 4};

}  // namespace

View* View::Create() {
    return ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/Multi/multigacha_summon", nullptr, "Gacha.Multi.Summon");
}

void View::Setup() {
    const auto next = [this] {
        // Looked up at each click, so it may be set after Setup. The copy keeps the function alive
        // even if the call replaces onClickNext.
        if (const auto callback = onClickNext) callback();
    };
    eventReceiver->onEvent = [next](int32_t) { next(); };
    nextButton->Setup(ZLKIT::Text::Manager::GetText("common_next"), next);
    nextButton->gameObject->SetActive(false);
    hint->SetActive(false);
    tapButton->onClick.AddListener(this, [this] { OnClickTap(); });
    // Turned down to 70 per cent of the present volume until OnDestroy resets it.
    BgmPlayer::SetVolume(BgmPlayer::GetVolume() * 0.7f);
}

void View::OnFrame() {
    // Nothing is triggered during a transition, so that a state being left isn't answered twice.
    if (_isAllAnimEnd || anim->IsInTransition()) return;
    if (anim->IsInState("dummy1")) {
        Ask(openTypeSelectDialog);
    } else if (anim->IsInState("gacha_tap_stay")) {
        // The animation rests here for many frames, and Ask lets only the first of them open the
        // dialog.
        if (!isCharaSelected_) Ask(openCharaSelectDialog);
    } else if (anim->IsInState("dummy0") || anim->IsInState("gacha_tap_up03_01")) {
        anim->SetTrigger("type1");
    } else if (anim->IsInState("dummy2")) {
        nextButton->gameObject->SetActive(true);
        anim->SetTrigger("type1");
    } else if (anim->IsInState("gacha_tap_wood_gold_in")) {
        _isAllAnimEnd = true;
        anim->SetTrigger("type1");
    }
}

void View::Ask(const std::function<void()>& open) {
    // The flag is set before open runs, because a resumed draw confirms its type inside that very
    // call and clears it again.
    if (!std::exchange(isAsking_, true) && open) open();
}

void View::ConfirmSelectType() {
    // Frees the way for the next question, the choice of the card. The trigger is "type2", from
    // the second entry of kEffectTypes.
    isAsking_ = false;
    anim->SetTrigger("type" + std::to_string(kEffectTypes[1]));
}

void View::ConfirmSelectChara() {
    // isAsking_ stays set on purpose of the next step: a tap clears isCharaSelected_, and if the
    // animation still rests in gacha_tap_stay on the next frame, the dialog would otherwise open
    // again.
    isCharaSelected_ = true;
    hint->SetActive(true);
}

void View::OnClickTap() {
    // A tap counts only once a card is chosen, and only the first one.
    if (!std::exchange(isCharaSelected_, false)) return;
    for (const auto& place : effectRoot) effectPrefab->Instantiate(place);
    anim->SetTrigger("type3");
}

void View::EndStage() {
    // Stops OnFrame from driving the animation that is hidden below.
    _isAllAnimEnd = true;
    for (Engine::SceneObject* const part :
         {effectObj.Get(), anim->gameObject, tapButton->gameObject, nextButton->gameObject}) {
        part->SetActive(false);
    }
}

void View::OnDestroy() { BgmPlayer::ResetVolume(); }

void Control::OnStart() {
    if (view_) return;
    Map::PlayerInfoManager::Close();
    Map::MainMenuView::Close();
    auto& store = Context::data().GachaRepository();
    if (!store.GachaData) store.InitGachaData({});
    store.GachaData->Init(false);  // what is chosen here is added to the last draw
    store.GachaData->effectTypes = kEffectTypes;

    view_ = View::Create();
    view_->openTypeSelectDialog = [this] { OpenTypeSelectDialog(); };
    view_->openCharaSelectDialog = [this] { OpenCharaSelectDialog(); };
    view_->onClickNext = [this] { OnClickNext(); };
    view_->Setup();
}

void Control::OpenTypeSelectDialog() {
    const auto& resume = model_->argument->ResumeInfo;
    // Above state 1 the type was chosen before the interruption, so its candidates are taken over
    // without a dialog or a request. At state 1 the dialog still opens, with the lineups from the
    // resume info.
    if (resume && resume->state > 1) {
        model_->CandidateCardBaseIds = resume->candidate_card_base_ids;
        return view_->ConfirmSelectType();
    }
    const auto& lineups = resume ? resume->lineup_list : model_->argument->MultiGachaLineups;
    Manager::AddScene("Gacha.Multi.TypeSelect",
                      std::make_shared<TypeSelect::Argument>(lineups, [self = Engine::Ref<Control>(this)](int32_t id) {
                          if (self) self->ConfirmSelectTypeCallback(id);
                      }));
}

void Control::ConfirmSelectTypeCallback(int32_t lineupId) {
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code, const std::string&) {
        // An empty answer means a refusal, and the code tells which.
        if (self) answer ? self->RequestExecMultigachaCallback(*answer) : self->OnRefused(code);
    };
    MultiGachaUtil::RequestExecMultiGacha(Session(), lineupId, answered);
}

void Control::RequestExecMultigachaCallback(const Http::MultiGacha::ExecMultiGachaResponse& answer) {
    // Stored before the view goes on, because the card dialog reads the candidates as soon as the
    // animation reaches it.
    model_->CandidateCardBaseIds = answer.candidate_card_base_ids;
    view_->ConfirmSelectType();
}

void Control::OpenCharaSelectDialog() {
    std::vector<std::string> files;
    for (const int32_t id : model_->CandidateCardBaseIds) GachaUtil::AddCardFiles(id, files);
    const auto chosen = [self = Engine::Ref<Control>(this)](int32_t id) {
        if (self) self->ConfirmCharaSelectCallback(id);
    };
    const auto argument = std::make_shared<CharaSelect::Argument>(model_->CandidateCardBaseIds, chosen);
    // The dialog opens only after the missing files of the candidates have been fetched.
    Util::SceneResourceContainer::DownloadNotExistAsset(
        files, [argument] { Manager::AddScene("Gacha.Multi.CharaSelect", argument); });
}

void Control::ConfirmCharaSelectCallback(int32_t cardBaseId) {
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code, const std::string&) {
        if (self) answer ? self->RequestChooseMultiGachaCandidateCallback(*answer) : self->OnRefused(code);
    };
    MultiGachaUtil::RequestChooseMultiGachaCandidate(Session(), cardBaseId, answered);
}

void Control::RequestChooseMultiGachaCandidateCallback(
    const Http::MultiGacha::ChooseMultiGachaCandidateResponse& answer) {
    Util::IDataRepository& store = Context::data();
    store.GachaRepository().GachaData->UpdateGachaData(answer.acquired_card, answer.prizes, answer.bonuses);
    store.requestInformation.insert(
        {Util::IDataRepository::REQUEST::GACHA_REQUEST, Util::IDataRepository::REQUEST::CARD_REQUEST});
    if (answer.user) store.UpdateUser(answer.user);
    if (answer.acquired_card) store.UpdateUserCardData(answer.acquired_card, true);
    // The draw is complete, so there is nothing left to resume. All data is stored before the view
    // is told, since from then on the player can tap his way to the result.
    store.MultiGachaRepository().UpdateMultiGachaResumeInfo(nullptr);
    view_->ConfirmSelectChara();
}

// The player has read why. Whoever has a draw chooses again; whoever has none is let out.
void Control::OnRefused(int32_t code) {
    // GACHA_FINISH alone ends the scene and drops the resume info; after other codes that info
    // stays.
    if (code != ResCode::GACHA_FINISH) return view_->AskAgain();
    Context::data().MultiGachaRepository().UpdateMultiGachaResumeInfo(nullptr);
    ReturnScene();
}

void Control::OnClickNext() {
    view_->EndStage();
    // A second click, from the button or the event receiver, must not create a second capsule.
    if (_gachaDrop) return;
    _gachaDrop = Gacha::Summon::GachaDrop::Create([self = Engine::Ref<Control>(this)] {
        // The steps are chained: the capsule's callback opens the result, and the result's
        // callback leaves the scene, if the control still exists by then.
        const auto leave = [self] {
            if (self) self->ReturnScene();
        };
        Manager::AddScene("Gacha.ResultMulti", std::make_shared<ResultMulti::Argument>(leave));
    });
}

// Once the overlays have closed.
Engine::Routine Control::LateSceneChange() {
    const auto isCovered = [] {
        const auto& scene = Manager::CurrentScene();
        // Only this scene or the result on top counts as uncovered; with another one there, or
        // none, the change waits a frame and looks again.
        return !scene || (scene->sceneId.name != "Gacha.Multi.Summon" && scene->sceneId.name != "Gacha.ResultMulti");
    };
    while (isCovered()) co_await Engine::NextFrame{};
    Engine::Value argument;
    // Only the list of lotteries gets an argument, so that it opens at the one selected last.
    // Other places get an empty value.
    if (model_->argument->ReturnPlace == "GachaList") {
        const int32_t lottery = Context::data().GachaRepository().GachaData->SelectedGachaId;
        argument = std::make_shared<GachaList::Argument>(lottery, false);
    }
    IVKT::Scene::SceneBase::ChangeSceneTransition(model_->argument->ReturnPlace, argument, nullptr, {}, true);
}

void Scene::OnOverrideDestroyScene() {
    // The view was created in the first of these groups, so it goes with the scene.
    ZLKIT::GUI::Manager::ClearGroup("Gacha.Multi.Summon");
    ZLKIT::GUI::Manager::ClearGroup("Gacha.GachaDropCapsule");
}

}  // namespace Ivra::Scenes::Gacha::Multi::Summon

REGISTER_COMPONENT(Ivra::Scenes::Gacha::Multi::Summon::View)
VIEW_TEMPLATE("Prefabs/Gacha/Multi/multigacha_summon", Ivra::Scenes::Gacha::Multi::Summon::View)
REGISTER_SCENE(Ivra::Scenes::Gacha::Multi::Summon)
