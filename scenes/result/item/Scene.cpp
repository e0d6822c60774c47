#include "scenes/result/item/Scene.h"

#include "api/base/Game.h"
#include "api/master/Card.h"
#include "api/result/Result.h"
#include "api/tutorial/TutorialDef.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/EquipData.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Result::Mission::Item {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ItemUtil;

namespace {

using Kind = Server::Define::Game;

std::string Counted(const std::string& name, int32_t num) { return name + "×" + std::to_string(num); }

}  // namespace

// A new one each time: the next thing may be announced while the last view is still going.
View* View::Create() {
    View* view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Result/battle_result_itemget", nullptr, "ItemGet");
    view->onClickClose = [view] {
        if (!view->closeBtn->IsInteractable()) return;
        view->closeBtn->SetInteractable(false);
        if (const auto click = view->onClick) click();
    };
    view->closeBtn->onClick.AddListener(view, view->onClickClose);
    view->SetActiveParticle(false);
    return view;
}

void View::DropItemSet(const Http::Result::RewardItem& item) {
    const std::string name = Common::RewardNameFinder().GetItemName({item.type, item.item_id, item.num});
    const std::string picture = ItemUtil::GetRewardImagePath(item.item_id, item.type);
    switch (item.type) {
        case Kind::PRIZE_TYPE_AMULET: {  // is known by what it does
            const auto amulet = Context::data().GetAmuletData(item.item_id);
            const auto ability = amulet ? Context::data().GetAbilityData(amulet->master->ability_id) : nullptr;
            return Show(ability ? ability->name : "", picture);
        }
        case Kind::PRIZE_TYPE_STAMP:
            return Show(name, Common::StampData::GetStampSpriteNameLarge(item.item_id));
        case Kind::PRIZE_TYPE_EQUIP_ITEM:
            return Show(name, picture);
        default:
            Show(name.empty() ? "" : Counted(name, item.num), picture);
    }
}

void View::DropItemSet(const Common::ItemData& item) {
    Show(Counted(item.master->item_name, item.num), ItemUtil::GetItemImagePath(&item));
}

void View::Show(const std::string& text, const std::string& picture) {
    itemTxt->SetText(text);
    Util::ImageResourceManager::LoadFromAB(picture, icon, [self = Engine::Ref<View>(this)] {
        if (self) self->Entry();
    });
}

void View::Entry() {
    Setup(TextTable::GetText(title), "", nullptr, Common::Dialog::Size::Default, false, true,
          Common::Dialog::Buttons());
    SetActiveParticle(Context::MapEffects);
    SePlayer::Play(Sound::SIM::GET_ITEM);
}

void View::SetActiveParticle(bool isActive) {
    if (objParticle) objParticle->SetActive(isActive);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    view_->onClick = [this] { OnClickClose(); };
    const Argument& argument = *model_->argument;
    view_->title = argument.title;
    if (argument.rewardItem) return view_->DropItemSet(*argument.rewardItem);
    if (argument.item) return view_->DropItemSet(*argument.item);
    Leave();  // nothing to show
}

void Control::OnClickClose() {
    const Argument& argument = *model_->argument;
    if (argument.isRandom) return RandomDialog();
    if (argument.rewardItem && argument.rewardItem->type == Kind::PRIZE_TYPE_EQUIP_ITEM) {
        view_->SetActiveParticle(false);
        const auto leave = [self = Engine::Ref<Control>(this)] {
            if (self) self->Leave();
        };
        if (Tutorial::TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_EQUIP, leave)) return;
    }
    Leave();
}

void Control::RandomDialog() {
    using namespace Common::Dialog;
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t) {
        if (self) self->Leave();
    };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Common::Dialog::Argument>(TextTable::GetText("exchange_send_item_title"),
                                                                    TextTable::GetText("exchange_send_item_msg"),
                                                                    closed, Size::Medium, Buttons{Button::Close()}));
}

void Control::Leave() { ZLKIT::Scene::Manager::BackSceneResultNothing(); }

void Control::OnOverrideDestroy() {
    if (const auto callback = model_->argument->callback) callback();
    if (!view_) return;
    view_->LeaveCurtain();
    Engine::SceneObject::Destroy(view_->gameObject);
}

}  // namespace Ivra::Scenes::Result::Mission::Item

REGISTER_COMPONENT(Ivra::Scenes::Result::Mission::Item::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_itemget", Ivra::Scenes::Result::Mission::Item::View)
REGISTER_SCENE(Ivra::Scenes::Result::Mission::Item)
