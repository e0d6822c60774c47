#include "scenes/growth/evolve_effect/Scene.h"

#include <utility>

#include "api/master/Card.h"
#include "api/tutorial/TutorialDef.h"
#include "assets/sound/SePlayer.h"
#include "assets/sound/VoicePlayer.h"
#include "data/cards/CardData.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/detail/Argument.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::BringUp::EvolveEffect {

using SceneManager = ZLKIT::Scene::Manager;
using Tutorial::TutorialManager;

namespace {

std::string VoiceOf(const Common::CardData& card) { return Engine::Format("cv_{0}", {card.master()->voice_id}); }

}  // namespace

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/BringUp/evolve_scene",
        [](View& view) {
            view.SetupWall();
            view.PlayEntry();
            SetupButton(*view.closeBtn, "common_next", view.onClick);
            view.btnHurry->onClick.AddListener(&view, [&view] { view.animatorEvolve->speed = 5; });
            view.objCardIntroduction->SetActive(false);
            view.SetEnableCloseButton(false);
        },
        "BringUp.EvolveEffect");
}

void View::SetupCardDetailData(const CardPtr& evolved) {
    const Http::Card::CardBase& row = *evolved->master();
    txtCardName->SetText(row.name);
    txtCardDetail->SetText(row.card_world);
    txtCardIntroduction->SetText(row.card_intro);
    kanaframe->SetKana(evolved, false);
    for (size_t i = 0; i < objRealityList.size(); ++i) {
        objRealityList[i]->gameObject->SetActive(static_cast<int32_t>(i) < row.rarity);
    }
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    view->onClick = [this] { Leave(); };
    view->eventEvolve->onEvent = [this](int32_t id) { OnAnimetionEvent(id); };
    view->SetupCardDetailData(Own<Model>().evolveCard);
    const CardPtr& before = Own<Model>().card;
    view->stage->Show(*before, before->baseId(), [view] { view->animatorEvolve->SetTrigger("entry"); });
}

void Control::OnAnimetionEvent(int32_t id) {
    enum { Unfolds = 0, HasUnfolded = 1 };
    if (id == Unfolds) SwitchEvolveCharactor();
    if (id == HasUnfolded) StartCharaSpeak();
}

void Control::SwitchEvolveCharactor() {
    const Common::CardData& evolved = *Own<Model>().evolveCard;
    SePlayer::Play(Sound::SIM::SE_EVOLVE);
    OwnView<View>()->stage->Show(evolved, evolved.baseId());
    if (VoicePlayer::IsDownloaded()) voiceResource = Util::SoundResource::Request(VoiceOf(evolved));
}

void Control::StartCharaSpeak() {
    OwnView<View>()->objCardIntroduction->SetActive(!Own<Model>().evolveCard->master()->card_intro.empty());
    StartRoutine(StartPlayVoice());
}

Engine::Routine Control::StartPlayVoice() {
    if (voiceResource) {
        co_await voiceResource->CheckDone();
        const auto playback = VoicePlayer::Play(VoiceOf(*Own<Model>().evolveCard), 1);
        auto* const model = OwnView<View>()->stage->Model();
        if (playback && playback->IsValid() && model) model->StartLipSync();
    }
    OwnView<View>()->SetEnableCloseButton(true);
}

void Control::Leave() {
    OwnView<View>()->onClick = nullptr;
    VoicePlayer::Stop();
    if (TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_EVOLVED, TutorialManager::Step0)) return;
    const Model model = Own<Model>();
    SceneManager::BackScene(std::make_shared<Target::Argument>(model.evolveCard));
    SceneManager::AddScene("Common.Charadetail",
                           std::make_shared<Common::Charadetail::Argument>(Common::Charadetail::Options{
                               .card = model.evolveCard, .beforeEvolveId = model.card->baseId()}));
}

void Control::OnEnd() {
    VoicePlayer::Stop();
    if (voiceResource) voiceResource->Dispose();
    voiceResource = nullptr;
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().card = argument->card;
    Own<Model>().evolveCard = argument->evolveCard;
}

}  // namespace Ivra::Scenes::BringUp::EvolveEffect

REGISTER_COMPONENT(Ivra::Scenes::BringUp::EvolveEffect::View)
VIEW_TEMPLATE("Prefabs/BringUp/evolve_scene", Ivra::Scenes::BringUp::EvolveEffect::View)
