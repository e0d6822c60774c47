/*
 * Dresses the player's piece with a picture and, on an adventure, with a label for the bonus its
 * deck brings. SetBossRateInfo reads map status, adventure and deck from the store when it is
 * called and keeps nothing, so it has to be called again after one of them changes; MapView does
 * so whenever it places the piece.
 */
#include "scenes/map/world/PlayerPiece.h"

#include <algorithm>

#include "api/adventure/Adventure.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map {

using Util::Context;
using Util::IDataRepository;

void PlayerPiece::SetPlayerIconImage(const std::string& iconPath) {
    // Placing the piece again with the same picture starts no second load.
    if (iconPath == lastIconImagePath) return;
    lastIconImagePath = iconPath;
    StartRoutine(Util::ImageResourceManager::LoadTextureFromAB(playerImage, iconPath));
}

void PlayerPiece::SetSize(InfoBonusSize size) {
    animPlayerCircle->SetTrigger(size == InfoBonusSize::small ? "small" : "nomal");
}

// Missing data counts as not cleared. A false result therefore also proves that the adventure and
// its master exist, which SetBossRateInfo relies on.
bool PlayerPiece::IsNotCleardLastQuest(const Common::AdventureData* adventure) {
    return !adventure || !adventure->master || !adventure->master->is_clear;
}

void PlayerPiece::SetBossRateInfo() {
    // Hidden first, so that none of the early returns leaves an old label standing.
    bonusRoot->SetActive(false);
    IDataRepository& store = Context::data();
    if (store.SaveMapStatus != IDataRepository::MAP_STATUS::ADVENTURE) return;
    const auto adventure = store.AdventureDataRepository().GetAdventureData();
    const auto deck = store.selectedUserDeck();
    if (IsNotCleardLastQuest(adventure.get()) || !deck) return;
    int32_t sum = 0;
    bool isRaised = false;
    for (const auto& card : deck->cards) {
        if (!card || !card->master()) continue;
        for (const auto& raise : adventure->master->chara_uprate_list) {
            const auto figure = store.GetCardDataByBaseId(raise->card_base_id);
            // Cards match by family, not by id, and each matching pair counts: two cards of one
            // family add the same raise twice.
            if (!figure || !figure->master() || figure->Family() != card->Family()) continue;
            sum += raise->uprate_permil;
            isRaised = true;
        }
    }
    if (!isRaised) return;
    bonusRoot->SetActive(true);
    // Per mille become whole percent, with the rest cut off: 50 + 75 = 125 shows as 12.
    bonusText->SetText(ZLKIT::Text::Manager::GetText("adventure_bonus_up_deck_rate", {sum / 10}));
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::PlayerPiece)
VIEW_TEMPLATE("Prefabs/Map/player_circle", Ivra::Scenes::Map::PlayerPiece)
