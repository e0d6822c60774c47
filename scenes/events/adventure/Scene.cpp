/*
 * Fills the adventure window from the data store: the first boss with the count of his defeats,
 * and a cell for each character with a bonus. The control's start creates the view, picks the
 * adventure, fills these parts and then hands the event's key data to the inherited Open, which
 * sets up the tabs and asks for the rewards. If there is no adventure to show, the window closes
 * at once.
 */
#include "scenes/events/adventure/Scene.h"

#include "api/adventure/Adventure.h"
#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "data/cards/CardData.h"
#include "data/cards/EnemyData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::EventDetail::EventAdventureDialog {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;
using Util::ItemUtil;

void BonusCellView::Setup(const Http::Adventure::CharaUprate& bonus) {
    const auto row = Context::data().GetCardBase(bonus.card_base_id);
    gameObject->SetActive(row != nullptr);
    if (!row) return;
    // The player's own card of this family comes first; if he has none, the card from GetMaxCard
    // stands in for it.
    const auto owned = Context::data().GetCardDataByEvolveId(row->evolve_base_id);
    const auto card = owned ? owned : Common::CardData::GetMaxCard(row->evolve_base_id);
    if (!card) return;
    ImageResourceManager::LoadFromAB(ItemUtil::GetCharaIconPath(card->baseId()), imgCard);
    // Permil becomes percent with one decimal place: 125 gives 12.5. The cast comes before the
    // division, since whole numbers would give 12.
    txtPercent->SetText(TextTable::GetText("adventure_bonus_up_rate", {static_cast<float>(bonus.uprate_permil) / 10}));
    button->onClick.AddListener(this, [family = row->evolve_base_id] { AddCharadetail(family); });
}

std::shared_ptr<Common::CardData> View::GetBossCardData(int32_t boss_enemy_id) {
    const auto enemy = Context::data().GetEnemyData(boss_enemy_id);
    return enemy ? Context::data().GetCardDataByBaseId(enemy->master->card_id) : nullptr;
}

void View::ShowBoss(const Common::AdventureBaseData& base, int32_t defeat_num) {
    const auto& bosses = base.master->boss_enemy_ids;
    // Only the first boss id counts. An empty list, an unknown enemy or a card without master data
    // hides the boss block, and the texts below are then left alone.
    const auto card = bosses.empty() ? nullptr : GetBossCardData(bosses.front());
    objBoss->SetActive(card && card->master());
    if (!card || !card->master()) return;
    ImageResourceManager::LoadFromAB(ItemUtil::GetCharaIconPath(card->baseId()), imgRandomBoss);
    txtBossName->SetText(TextTable::GetText("adventure_reward_boss", {card->master()->name}));
    txtDefeatNum->SetText(TextTable::GetText("adventure_reward_destroy_boss", {defeat_num}));
}

void Control::OnStart() {
    if (view_) return;
    view_ = Dialog::View::CreateReady<View>("Prefabs/_Common/UI/event_adventure_window", [](View&) {});
    // What runs now, even before the server has told how the player stands in it.
    const auto state = repository->AdventureDataRepository().GetAdventureData();
    // A running adventure names its base by id. Without one the store picks the base, and the
    // window then has no bonus list and a defeat count of 0.
    const auto base =
        state ? repository->GetAdventureBaseData(state->master->base_id) : repository->GetAdventureBaseData();
    if (!base) return OnClickClose();
    View& view = *OwnView<View>();
    const bool hasBonus = state && !state->master->chara_uprate_list.empty();
    if (hasBonus) {
        for (const auto& bonus : state->master->chara_uprate_list)
            view.bonusCell.Instantiate(view.contentBonus)->Setup(*bonus);
    }
    view.ShowBoss(*base, state ? state->master->defeat_num : 0);
    Open({event_detail_type::ADVENTURE, base->master->event_id, base->master->top_url_id_str, hasBonus,
          base->master->is_ranking});
}

std::string Control::ProgressText(int32_t progress) const { return TextTable::GetText("common_tai", {progress}); }

void Control::OnClickClose() {
    using MAP_STATUS = Util::IDataRepository::MAP_STATUS;
    MAP_STATUS& status = repository->SaveMapStatus;
    // The status is a reference, so this writes straight into the store. NORMAL and ADVENTURE
    // survive the closing; any other value becomes TOP.
    if (status != MAP_STATUS::NORMAL && status != MAP_STATUS::ADVENTURE) status = MAP_STATUS::TOP;
    Dialog::Control::OnClickClose();
}

}  // namespace Ivra::Scenes::Map::EventDetail::EventAdventureDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventAdventureDialog::BonusCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventAdventureDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/event_adventure_window", Ivra::Scenes::Map::EventDetail::EventAdventureDialog::View)
REGISTER_SCENE(Ivra::Scenes::Map::EventDetail::EventAdventureDialog)
