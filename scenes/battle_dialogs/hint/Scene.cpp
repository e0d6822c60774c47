/*
 * Gives advice after a lost battle: either a general hint or a row of recommended characters, each
 * marked with what the player still lacks for it. OnStart picks one of the two from the Model, and
 * ParamOf works out the mark. The buttons lead to other scenes or out of the battle.
 */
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

using Icon = Scenes::Common::CharaIconView;
using Scenes::Common::CardData;
using SceneManager = ZLKIT::Scene::Manager;

// The first thing lacking wins: owning the card, then evolving it, then releasing the other form.
// A card without the player's own record counts as not owned.
Icon::ParamType Control::ParamOf(int32_t cardId, const CardData& recommended, const CardData* owned) {
    constexpr auto kOtherForm = static_cast<Scenes::Common::AbilityType>(175000);
    if (!owned || !owned->individual) return Icon::ParamType::NO_HAVE_CHARA;
    if (owned->evolveStatus() >= CardData::EvolveStatus::AVAILABLE) return Icon::ParamType::NO_EVOLVED;
    // The recommended id may name the second form of a card that can shift. If SubMaster has
    // base_id 20, then id 20 also needs the ability, while the main form's id doesn't.
    const bool isOtherForm = recommended.HasModeShift() && recommended.SubMaster->base_id == cardId;
    if (isOtherForm && !owned->HasReleasedAbility(kOtherForm, Scenes::Common::GetAbilityFlags::LimitBonus))
        return Icon::ParamType::NO_RELEASED;
    return Icon::ParamType::HAVE_CHARA;
}

void View::ShowRecommended(const std::vector<int32_t>& cardIds) {
    // Ids beyond the eight places are dropped: of ten, the first eight are tried.
    for (size_t i = 0; i < std::min(cardIds.size(), IconNum); ++i) {
        const auto card = CardData::GetMaxCard(cardIds[i]);
        Icon* icon = card && card->BaseMaster ? Icon::Create(trsIconPos[i], "Continue.Recommend") : nullptr;
        // An id without a usable card leaves its own place empty; the later icons don't move up.
        if (!icon) continue;
        // Looked up by the evolution base, not by the recommended id, so that the player's card
        // needn't be in its best form.
        const auto owned = Util::Context::data().GetCardDataByEvolveId(card->BaseMaster->evolve_base_id);
        icon->SetDisplayType(Icon::DisplayType::DISPLAY_TYPE_I);
        icon->SetParamType(Control::ParamOf(cardIds[i], *card, owned.get()));
        icon->SetCardData(card);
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
    if (view.txtTitle) view.txtTitle->SetText(ZLKIT::Text::Manager::GetText(title));
    if (model.isRecommend) view.ShowRecommended(model.cardIds);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    View& view = *OwnView<View>();
    view.btnBringUp->onClick = [] { SceneManager::ChangeScene("BringUp"); };
    view.btnGacha->onClick = [] { SceneManager::ChangeScene("GachaList"); };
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
