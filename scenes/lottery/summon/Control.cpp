#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "api/tutorial/TutorialDef.h"
#include "data/cards/CardData.h"
#include "data/cards/GachaData.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/common/card_get/Scene.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/lottery/Argument.h"
#include "scenes/lottery/GachaUtil.h"
#include "scenes/lottery/result/Scene.h"
#include "scenes/lottery/summon/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Gacha::Summon {

using Kind = Server::Define::Game;
using Tutorial::TutorialManager;
using Util::Context;
using ZLKIT::Scene::Manager;

namespace {

const Common::GachaData& Draw() { return *Context::data().GachaRepository().GachaData; }

std::shared_ptr<Common::ItemData> Some(int32_t itemId, int32_t num) {
    const auto known = Context::data().GetItemData(itemId);
    if (!known) return nullptr;
    auto item = std::make_shared<Common::ItemData>(known->master);
    item->num = num;
    return item;
}

void Announce(std::shared_ptr<Common::ItemData> item, std::function<void()> callback) {
    Manager::AddScene("Result.Mission.Item",
                      std::make_shared<Result::Mission::Item::Argument>(std::move(item), std::move(callback)));
}

}  // namespace

void Control::OnStart() {
    if (view_) return;
    Map::PlayerInfoManager::Close();
    Map::MainMenuView::Close();
    view_ = View::Create();
    // The draw is paid: it is played with the cards that are known, too.
    Common::Connect::RequestCard(
        0,
        [self = Engine::Ref<Control>(this)](const auto&) {
            if (self && self->view_) self->Play();
        },
        true);
}

void Control::Play() {
    view_->onClickNext = [this] { Drop(); };
    view_->onClickSkip = [this] { Skip(); };
    view_->Setup();
}

void Control::Drop() {
    view_->EndStage();
    if (gachaDrop) return;
    gachaDrop = GachaDrop::Create([self = Engine::Ref<Control>(this)] {
        if (self) self->HandOver();
    });
}

void Control::Skip() {
    view_->onClickNext = nullptr;
    view_->onClickSkip = nullptr;
    view_->EndStage();
    if (gachaDrop) gachaDrop->Skip();
    ShowAll();
}

void Control::HandOver() {
    const auto& prizes = Draw().prizes;
    const auto card = prizes.size() == 1 ? Context::data().GetCardDataByBaseId(prizes.front()->item_id) : nullptr;
    if (prizes.size() == 1 && prizes.front()->type == Kind::PRIZE_TYPE_CHARACTER && card) {
        HandOverCard(prizes.front());
    } else if (prizes.size() == 1 && prizes.front()->type == Kind::PRIZE_TYPE_ITEM &&
               Some(prizes.front()->item_id, 1)) {
        HandOverItem(prizes.front());
    } else {
        ShowAll();
    }
}

void Control::HandOverItem(const Common::CapsuleView::Prize& prize) {
    const Engine::Ref<OpenCapsule::itemView> capsule = OpenCapsule::itemView::Create(prize);
    capsule->StartAnim([capsule, prize, leave = Leave()] {
        Announce(Some(prize->item_id, prize->num), leave);
        capsule->Close();
    });
}

void Control::HandOverCard(const Common::CapsuleView::Prize& prize) {
    const Common::CardGet::Gift gift{
        .card = Context::data().GetCardDataByBaseId(prize->item_id),
        .isNewBadge = prize->is_new,
        .before_luk_num = prize->before_num,
        .after_luk_num = prize->after_num,
        .callback =
            [self = Engine::Ref<Control>(this)] {
                if (self) self->AfterCard();
            },
        .before_card_base_id = prize->play_type == Kind::GACHA_CHARAGET_ANIM_EVOLVE ? prize->param : 0};
    Manager::AddScene("Common.CardGet", std::make_shared<Common::CardGet::Argument>(gift));
}

void Control::AfterCard() {
    const auto extras = [leave = Leave()] { GachaUtil::ShowExtras(Context::data(), leave); };
    const auto duplications = GachaUtil::Duplications(Context::data());
    if (duplications.empty()) return extras();
    Announce(Some(duplications.front().item_id, duplications.front().num), extras);
}

void Control::ShowAll() { Manager::AddScene("Gacha.ResultMulti", std::make_shared<ResultMulti::Argument>(Leave())); }

std::function<void()> Control::Leave() {
    return [self = Engine::Ref<Control>(this)] {
        if (self) self->StartRoutine(self->LateSceneChange());
    };
}

// Once the overlays of the sequence have closed.
Engine::Routine Control::LateSceneChange() {
    const auto isCovered = [] {
        const auto& scene = Manager::CurrentScene();
        return !scene || (scene->sceneId.name != "Gacha.Summon" && scene->sceneId.name != "Gacha.ResultMulti");
    };
    while (isCovered()) co_await Engine::NextFrame{};
    std::string next = model_->returnPlace;
    Engine::Value argument;
    if (TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_CONVERSATION_3, TutorialManager::Step0)) {
        next = "Connection";
    } else if (next == "GachaList") {
        argument = std::make_shared<GachaList::Argument>(Draw().SelectedGachaId, false);
    }
    IVKT::Scene::SceneBase::ChangeSceneTransition(next, argument, nullptr, {}, true);
}

void Scene::OnOverrideDestroyScene() {
    ZLKIT::GUI::Manager::ClearGroup("Gacha.Summon");
    ZLKIT::GUI::Manager::ClearGroup("Gacha.GachaDropCapsule");
}

}  // namespace Ivra::Scenes::Gacha::Summon

REGISTER_SCENE(Ivra::Scenes::Gacha::Summon)
