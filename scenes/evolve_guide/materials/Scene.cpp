#include "scenes/evolve_guide/materials/Scene.h"

#include <utility>

#include "api/base/Game.h"
#include "api/card/EvolveNavi.h"
#include "api/master/Card.h"
#include "api/master/ItemDef.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/HoldBack.h"
#include "scenes/evolve_guide/Argument.h"
#include "scenes/evolve_guide/CardIcon.h"
#include "scenes/evolve_guide/Connect.h"
#include "scenes/growth/Arguments.h"

namespace Ivra::Scenes::Map::EvolveInfoDialog::Condition {

using Common::CharaIconView;
using Kind = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using ZLKIT::Scene::Manager;

namespace {

void ShowCard(Engine::Transform* root, Engine::Text& name, int32_t baseId, CharaIconView::ParamType parameter) {
    const auto card = Context::data().GetCardDataByBaseId(baseId);
    if (!card || !card->master()) return;
    ShowIcon(root, card, parameter);
    name.SetText(card->master()->name);
}

}  // namespace

void EvolveMaterialView::SetMaterial(const Http::Card::EvolveMaterial& material) {
    const auto card = Context::data().GetCardDataByBaseId(material.base_id);
    ShowIcon(iconPos, card, CharaIconView::ParamType::EVOLVE, material.need_luk);
    txtName->SetText(card->master()->name);
    const bool isEnough = material.type == Kind::EVOLVE_MATERIAL_STATE_TYPE_ENOUGH;
    objGeted->SetActive(isEnough);
    btnChallenge->gameObject->SetActive(!isEnough);
    if (isEnough) return;
    if (material.type == Kind::EVOLVE_MATERIAL_STATE_TYPE_EVOLVE) {
        return btnChallenge->Setup(TextTable::GetText("evolve_info_btn_evolution"), [card] { OpenEvolution(*card); });
    }
    const bool canTry = material.type == Kind::EVOLVE_MATERIAL_STATE_TYPE_TRY;
    btnChallenge->Setup(TextTable::GetText(canTry ? "evolve_info_btn_challenge" : "evolve_info_btn_how_to_get"),
                        [card, luck = material.need_luk] {
                            Manager::AddScene("Map.EvolveInfoDialog.Method",
                                              std::make_shared<Method::Argument>(card, luck));
                        });
}

View* View::Create(const Http::Card::EvolveNaviCard& card) {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/_Common/UI/evolve_info_refine_window");
    view->Setup(TextTable::GetText("evolve_info_refine_title"), "", {}, Dialog::Size::Default, false, {});
    SetupButton(*view->btnBringUp, "evolve_info_btn_item", view->onClickBringUp);
    if (const auto evolution = Context::data().GetEvolveDataByEvolveId(card.evolve_id)) {
        const Http::Card::EvolveBase& row = *evolution->master;
        ShowCard(view->trsBeforeIconRoot, *view->txtBeforeCardName, row.before_id,
                 CharaIconView::ParamType::ONLY_LEVEL);
        ShowCard(view->trsAfterIconRoot, *view->txtAfterCardName, row.after_id, CharaIconView::ParamType::ALL_OFF);
    }
    view->SetEvolveItem(Context::data().GetCardDataByBaseId(card.base_id).get());
    return view;
}

void View::SetMaterials(const std::vector<std::shared_ptr<Http::Card::EvolveMaterial>>& materials) {
    for (const auto* old : trsMaterialRoot->Children()) Engine::SceneObject::Destroy(old->gameObject);
    for (const auto& material : materials) {
        const bool isKnown = material->base_id > 0 && Context::data().GetCardBase(material->base_id);
        if (isKnown) cell.Instantiate(trsMaterialRoot)->SetMaterial(*material);
    }
}

void View::SetEvolveItem(const Common::CardData* card) {
    const int32_t owned = Util::ItemUtil::GetItemPossessionNum(ItemDef::EVOLVE_ITEM);
    const bool isLocked = card && card->master() && card->master()->is_evolve_item_lock;
    objItemCaution->gameObject->SetActive(isLocked);
    btnBringUp->EnableButton(!isLocked && owned > 0);
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetItemImagePath(ItemDef::EVOLVE_ITEM), imgEvolveItem);
    txtItemNum->SetText(std::to_string(owned));
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create(*Own<Model>().card);
    view_ = view;
    Dialog::HoldBack(*view);
    view->onClickBringUp = [this] { OnClickBringUp(); };
}

// Whatever was open above may have brought a material.
void Control::StartControl() {
    Dialog::Control::StartControl();
    if (std::exchange(isAsking_, true)) return;
    Connect::RequestEvolveMaterialList(Own<Model>().card->base_id,
                                       [self = Engine::Ref<Control>(this)](const auto& answer) {
                                           if (self) self->isAsking_ = false;
                                           if (!self || !self->view_) return;
                                           Dialog::LetGo(*self->view_);
                                           if (answer) self->OwnView<View>()->SetMaterials(answer->materials);
                                       });
}

// The list below opens it when it is on top again.
void Control::OnClickBringUp() {
    const auto card = repository->GetCardDataByBaseId(Own<Model>().card->base_id);
    repository->SaveAppointmentScene("BringUp.Target", std::make_shared<BringUp::Target::Argument>(card));
    OnClickClose();
}

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog::Condition

REGISTER_COMPONENT(Ivra::Scenes::Map::EvolveInfoDialog::Condition::EvolveMaterialView)
REGISTER_COMPONENT(Ivra::Scenes::Map::EvolveInfoDialog::Condition::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/evolve_info_refine_window", Ivra::Scenes::Map::EvolveInfoDialog::Condition::View)
REGISTER_SCENE(Ivra::Scenes::Map::EvolveInfoDialog::Condition)
