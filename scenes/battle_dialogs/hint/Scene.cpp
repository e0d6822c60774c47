#include "scenes/battle_dialogs/hint/Scene.h"

#include <algorithm>

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/battle_dialogs/BattleDialog.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Battle::Continue::Hint {

using Scenes::Common::CardData;
using TextTable = ZLKIT::Text::Manager;

namespace {

const char* LabelKey(ParamType param) {
    switch (param) {
        case ParamType::HAVE_CHARA:
            return "battle_popup_recommend_have";
        case ParamType::NO_HAVE_CHARA:
            return "battle_popup_recommend_no_have";
        case ParamType::NO_EVOLVED:
            return "battle_popup_recommend_no_evolved";
        case ParamType::NO_RELEASED:
            return "battle_popup_recommend_no_released";
    }
    return "";
}

void LeadTo(IVKT::Scene::UI::ButtonCommon& button, const std::string& scene) {
    const bool exists = ZLKIT::Scene::SceneClass::Find("Ivra.Scenes." + scene + ".Scene") != nullptr;
    button.gameObject->SetActive(exists);
    button.onClick = [scene] { ZLKIT::Scene::Manager::ChangeScene(scene); };
}

}  // namespace

ParamType Control::ParamOf(int32_t cardId, const CardData& recommended, const CardData* owned) {
    constexpr auto kOtherForm = static_cast<Scenes::Common::AbilityType>(175000);
    if (!owned || !owned->individual) return ParamType::NO_HAVE_CHARA;
    if (owned->evolveStatus() >= CardData::EvolveStatus::AVAILABLE) return ParamType::NO_EVOLVED;
    const bool isOtherForm = recommended.HasModeShift() && recommended.SubMaster->base_id == cardId;
    if (isOtherForm && !owned->HasReleasedAbility(kOtherForm, Scenes::Common::GetAbilityFlags::LimitBonus))
        return ParamType::NO_RELEASED;
    return ParamType::HAVE_CHARA;
}

void View::ShowRecommended(const std::vector<int32_t>& cardIds) {
    for (size_t i = 0; i < IconNum; ++i) {
        const auto card = i < cardIds.size() ? CardData::GetMaxCard(cardIds[i]) : nullptr;
        const bool isKnown = card && card->BaseMaster;
        trsIconPos[i]->gameObject->SetActive(isKnown);
        txtIconParam[i]->gameObject->SetActive(isKnown);
        if (!isKnown) continue;
        using Icon = Scenes::Common::CharaIconView;
        if (auto* icon = Icon::Create(trsIconPos[i], "", Icon::DisplayType::DISPLAY_TYPE_Z)) icon->SetCardData(card);
        const auto owned = Util::Context::data().GetCardDataByEvolveId(card->BaseMaster->evolve_base_id);
        txtIconParam[i]->SetText(TextTable::GetText(LabelKey(Control::ParamOf(cardIds[i], *card, owned.get()))));
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = BattleDialog::Create<View>("Prefabs/Battle/btl_popup_continueHint");
    View& view = *OwnView<View>();
    const Model& model = Own<Model>();
    view.objRecommendRoot->SetActive(model.isRecommend);
    view.objHintRoot->SetActive(!model.isRecommend);
    const char* title = model.isRecommend ? "battle_popup_recommend_header" : "battle_popup_hint_header";
    if (view.txtTitle) view.txtTitle->SetText(TextTable::GetText(title));
    if (model.isRecommend) view.ShowRecommended(model.cardIds);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    View& view = *OwnView<View>();
    LeadTo(*view.btnBringUp, "BringUp");
    LeadTo(*view.btnGacha, "GachaList");
    view.btnCancel->onClick = [this] { OnClickCancel(); };
}

void Control::OnClickCancel() { BattleDialog::Leave(*scene_); }

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().isRecommend = argument->isRecommend;
    Own<Model>().cardIds = argument->cardIds;
}

}  // namespace Ivra::Scenes::Battle::Continue::Hint

REGISTER_COMPONENT(Ivra::Scenes::Battle::Continue::Hint::View)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_continueHint", Ivra::Scenes::Battle::Continue::Hint::View)
REGISTER_SCENE(Ivra::Scenes::Battle::Continue::Hint)
