/*
 * Sets up the repository's helpers and keeps the user record, the user's items and the decks. Item
 * lookups go through the user record, so without a user they find nothing and counts come out as
 * 0. Decks are stored as received; GetUserDeck joins their slots with the owned cards and master
 * data each time it is called, so its result reflects the tables at that moment. The selected and
 * last used deck numbers live in Settings instead of the tables.
 */
#include <algorithm>

#include "api/card/Card.h"
#include "api/master/ItemDef.h"
#include "api/user/User.h"
#include "data/cards/CardData.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/Tables.h"
#include "data/store/model/DeckData.h"
#include "data/util/Extensions.h"
#include "data/util/MapRecorder.h"
#include "data/util/SceneReserver.h"
#include "engine/base/Settings.h"
#include "framework/net/time/Manager.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Util {

using Engine::Settings;
using Scenes::Common::CardData;
using Scenes::Common::DeckData;

namespace {

constexpr const char* selectedDeckNo_ = "selectedDeckNo";
constexpr const char* lastUsedDeckNoKey = "lastUsedDeckNo";

// An item the user does not have counts as 0, so callers need no null check.
int32_t CountOf(const std::shared_ptr<Http::User::Item>& item) { return item ? item->num : 0; }

}  // namespace

IDataRepository::IDataRepository()
    : tables_(std::make_unique<Tables>()),
      sceneReserver_(std::make_unique<Util::SceneReserver>()),
      mapRecorder_(std::make_unique<Util::MapRecorder>()),
      resourcesContainer_(std::make_unique<SceneResourceContainer>()) {}

IDataRepository::~IDataRepository() = default;

WordLogic* IDataRepository::WordLogicInstance() const { return WordLogic::Instance(); }

const std::shared_ptr<Http::User::NoticeDetail>& IDataRepository::homeworkNotice() {
    // Created on first use, so the returned pointer is never null.
    if (!homeworkNotice_) homeworkNotice_ = std::make_shared<Http::User::NoticeDetail>();
    return homeworkNotice_;
}

bool IDataRepository::AddAppointmentScene(const std::string& scene_id) { return sceneReserver_->AddScene(scene_id); }

bool IDataRepository::IsAppointmentScene(const std::string& scene_id) const {
    return sceneReserver_->IsReserved(scene_id);
}

void IDataRepository::SaveAppointmentScene(const std::string& scene_id, Engine::Value argment) {
    sceneReserver_->Reserve(scene_id, std::move(argment));
}

void IDataRepository::RemoveAppointmentScene(const std::string& scene_id) { sceneReserver_->Cancel(scene_id); }

int32_t IDataRepository::UpdateUser(std::shared_ptr<Http::User::UserInfo> newUser) {
    // A null record leaves the current user and its time untouched.
    if (!newUser) return 0;
    user = std::move(newUser);
    userTime = ZLKIT::Common::Time::Manager::answerTime();
    return 1;
}

void IDataRepository::UpdateGuildId(int32_t guildId) {
    // Writes into the shared record, so others who hold the same user object see the new guild id
    // too.
    if (user) user->guild_id = guildId;
}

std::shared_ptr<Http::User::Item> IDataRepository::GetUserItem(int32_t item_id) const {
    if (!user) return nullptr;
    const auto found =
        std::ranges::find_if(user->items, [&](const auto& item) { return item && item->item_id == item_id; });
    return found == user->items.end() ? nullptr : *found;
}

void IDataRepository::UpdateUserItem(int32_t item_id, int32_t num) {
    // Changes an item the user already has; an unknown id is ignored, not added.
    if (const auto item = GetUserItem(item_id)) item->num = num;
}

int32_t IDataRepository::GetWordling() const { return CountOf(GetUserItem(ItemDef::BEAN)); }
int32_t IDataRepository::GetKoedamaHp() const { return CountOf(GetUserItem(ItemDef::HP_AGEDAMA)); }
int32_t IDataRepository::GetKoedamaAtk() const { return CountOf(GetUserItem(ItemDef::ATK_AGEDAMA)); }

bool IDataRepository::HasUserEquipData() const { return user && !user->equip_items.empty(); }

// Adds or replaces decks by number and leaves the others in place. To replace the whole set, call
// ClearDeckData first. Null entries are skipped and the result is 1 regardless.
int32_t IDataRepository::UpdateDeckData(const Records<Http::Card::Deck>& deckList) {
    for (const auto& deck : deckList) UpdateDeckData(deck);
    return 1;
}

int32_t IDataRepository::UpdateDeckData(std::shared_ptr<Http::Card::Deck> deck) {
    if (!deck) return 0;
    tables_->decks[deck->deck_no] = deck;
    return 1;
}

void IDataRepository::ClearDeckData() { tables_->decks.clear(); }

// Returns null when there are no decks at all. If others exist but this number does not, the
// result is an empty deck of MAX_CARD_NUM slots.
std::shared_ptr<DeckData> IDataRepository::GetUserDeck(int32_t deckNo) const {
    if (tables_->decks.empty()) return nullptr;
    Records<CardData> cards(DeckData::MAX_CARD_NUM);
    const auto deck = Find(tables_->decks, deckNo);
    if (!deck) return std::make_shared<DeckData>(deckNo, std::move(cards), 0);

    // Bounded by the shorter list, so surplus cards are ignored and missing ones leave empty
    // slots.
    for (size_t i = 0; i < std::min(deck->cards.size(), cards.size()); ++i) {
        const auto& inDeck = deck->cards[i];
        // The slot supplies the card id, while the data comes from the owned cards, which may be
        // newer than the deck's record. A card no longer owned leaves its slot empty, and the
        // others keep their positions.
        const auto owned = inDeck ? Find(tables_->CardUserDataList, inDeck->card_id) : nullptr;
        if (!owned) continue;
        // current_base_id belongs to this deck slot. Setting it on the owned record itself would
        // change the card everywhere, so the slot gets a deep copy.
        auto card = std::make_shared<Http::Card::CardInfo>(ObjectExtension::DeepClone(*owned));
        card->current_base_id = inDeck->current_base_id;
        cards[i] = std::make_shared<CardData>(std::move(card), GetCardBase(owned->base_id));
    }
    return std::make_shared<DeckData>(deckNo, std::move(cards), deck->equip_item_id);
}

Records<DeckData> IDataRepository::allUserDecks() const {
    Records<DeckData> decks;
    for (const auto& [deckNo, deck] : tables_->decks) decks.push_back(GetUserDeck(deckNo));
    return decks;
}

bool IDataRepository::SelectUserDeck(int32_t deckNo) {
    // Guards against numbers without a deck; SetSelectedDeckNo stores its argument unchecked.
    if (!tables_->decks.contains(deckNo)) return false;
    SetSelectedDeckNo(deckNo);
    return true;
}

// Falls back to deck 1 while nothing has been saved.
int32_t IDataRepository::selectedDeckNo() const { return Settings::GetInt(selectedDeckNo_, 1); }
void IDataRepository::SetSelectedDeckNo(int32_t deckNo) { Settings::SetInt(selectedDeckNo_, deckNo); }
int32_t IDataRepository::lastUsedDeckNo() const { return Settings::GetInt(lastUsedDeckNoKey, 1); }
void IDataRepository::SetLastUsedDeckNo(int32_t deckNo) { Settings::SetInt(lastUsedDeckNoKey, deckNo); }

}  // namespace Ivra::Util
