#include "scenes/shell/word_tree/WordTree.h"

#include "api/map/Map.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Template.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/common/push/Recovery.h"
#include "scenes/map/scene/Connect.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map {

using Tutorial::TutorialManager;
using Util::Context;

void SilverTree::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::StartFlower);
    btn->onClick.AddListener(this, [this] {
        const bool isReady = mode_->isState(State::UpdateFlower) && growth_.flowerValue > 0 && !isAsking_;
        if (isReady && TutorialManager::IsTutorialMainComplete()) RequestSilver();
    });
}

// The server's count takes the place of the tree's own.
void SilverTree::OnEnable() {
    if (mode_) mode_->set(State::StartFlower);
}

void SilverTree::StartFlower_Init() {
    growth_.Clear();
    growth_.Take(Context::data().user.get());
    SetStage(growth_.Stage());
    mode_->set(growth_.flowerValue < 1 ? State::DisableInput : State::UpdateFlower);
}

void SilverTree::DisableInput_Init() { rest_.Start(growth_.period - growth_.recover_sec); }

void SilverTree::DisableInput_Proc() {
    if (rest_.IsOver()) mode_->set(State::UpdateFlower);
}

void SilverTree::SetStage(int32_t stage) { animator->SetTrigger("wait0" + std::to_string(stage)); }

void SilverTree::Grow() {
    if (!mode_->isState(State::UpdateFlower)) return;
    const int32_t before = growth_.Stage();
    growth_.Step();
    if (growth_.Stage() != before) SetStage(growth_.Stage());
}

void SilverTree::RequestSilver() {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    isAsking_ = true;
    const auto answered = [self = Engine::Ref<SilverTree>(this)](const auto& answer) {
        if (answer) Common::PlanKotonokiPush();
        if (!self) return;
        self->isAsking_ = false;
        if (!answer) return;
        self->growth_.Clear();
        self->ShowPicked(*answer);
        self->animator->SetTrigger("tap");
        self->mode_->set(State::DisableInput);
        TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_IVRA_GACHA);
    };
    Connect::RequestSilver(answered, true);
}

namespace MainMenu {

void BtnSilverIvraView::OnFrame() {
    Grow();
    objMax->SetActive(growth_.flowerMax > 0 && growth_.IsFull());
    SilverTree::OnFrame();
}

void BtnSilverIvraView::ShowPicked(const Http::Map::CollectSilverResponse& answer) {
    txtNum->SetText("+" + std::to_string(answer.add_silver));
}

}  // namespace MainMenu

namespace TreeBringUp {

void View::OnCreate() {
    SilverTree::OnCreate();
    if (fireWorksRoot) fireWorksRoot->SetActive(false);
}

void View::OnFrame() {
    const auto& progress = Context::data().GetQuestProgress();
    const bool isThere = progress && progress->isStartFlower;
    if (isThere != treeRoot->IsActiveSelf()) {
        treeRoot->SetActive(isThere);
        mode_->set(State::StartFlower);
    }
    if (!isThere) return;
    Grow();
    SilverTree::OnFrame();
}

std::string View::PickedText(int32_t count) {
    if (count < 1) return " 0";
    if (count < 1000) return " " + std::to_string(count);
    return std::to_string(count / 1000) + Engine::Format(" {0:000}", {count % 1000});
}

void View::ShowPicked(const Http::Map::CollectSilverResponse& answer) {
    tapTxt->SetText(PickedText(answer.add_silver));
}

}  // namespace TreeBringUp
}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MainMenu::BtnSilverIvraView)
REGISTER_COMPONENT(Ivra::Scenes::Map::TreeBringUp::View)
VIEW_TEMPLATE("Prefabs/Map/tree_bring_up", Ivra::Scenes::Map::TreeBringUp::View)
