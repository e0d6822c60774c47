#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "data/store/BattleResumeData.h"
#include "data/store/Records.h"
#include "data/store/model/AverageFrameRate.h"
#include "data/store/model/ExchangeFilterData.h"
#include "data/store/model/MultiRoomSetting.h"
#include "data/store/repository/AdventureRepositories.h"
#include "data/store/repository/AnniversaryEventRepository.h"
#include "data/store/repository/BattleLogRepository.h"
#include "data/store/repository/BattlePassRepository.h"
#include "data/store/repository/CompetitionRepository.h"
#include "data/store/repository/GachaRepositories.h"
#include "data/store/repository/MasterRepositories.h"
#include "data/store/repository/StampRepositories.h"
#include "data/store/repository/TrialRepositories.h"
#include "engine/base/Decimal.h"
#include "engine/base/Value.h"
#include "words/facts/WordData.h"

namespace ZLKIT::InAppPurchase {
struct ProductInfo;
}
namespace Ivra {
class WordLogic;
enum class MapElement : int32_t;
}  // namespace Ivra
namespace Ivra::Http {
struct BannerBase;
struct LoadingEvent;
struct RecommendDeckBase;
struct ThemeBase;
struct WebViewURLBase;
namespace ActRoom {
struct ActRoom;
}
namespace Adventure {
struct AdventureBase;
}
namespace Amulet {
struct AmuletBase;
}
namespace Battle {
struct AbilityBase;
struct AbilityComboBoostBase;
struct AbilityOptionBase;
struct BgSetBase;
struct BtlTutorialBase;
struct DungeonWordsBase;
struct EnemyAbilityBase;
struct EnemyActionPatternBase;
struct EnemyActionPatternConditionBase;
struct EnemyBase;
struct EnemySkillBase;
struct LimitBonusBase;
struct SkillBase;
struct SkillEffectBase;
struct SkillEffectSetBase;
struct SkillOptionBase;
struct SkillTriggerBase;
struct WaveBase;
}  // namespace Battle
namespace Card {
struct CardBase;
struct CardInfo;
struct CardLvExpBase;
struct Deck;
struct EvolveBase;
struct EvolveNaviCard;
}  // namespace Card
namespace CardGroup {
struct CardGroupBase;
}
namespace CollectWord {
struct CollectWordBase;
struct CollectWordInfo;
struct CollectWordMissionBase;
}  // namespace CollectWord
namespace EquipItem {
struct EquipItemBase;
}
namespace Event {
struct Display;
struct EventBase;
struct EventInfo;
}  // namespace Event
namespace Home {
struct AvailableFunctionFlag;
struct MinigameHomeIcon;
}  // namespace Home
namespace Homework {
struct HomeworkFilterBase;
}
namespace InfoData {
struct InfoDataInfo;
}
namespace Item {
struct ItemBase;
}
namespace LimitBonusItemGroup {
struct LimitBonusItemGroupBase;
}
namespace LoginBonus {
struct LoginBonusInfo;
}
namespace Quest {
struct Area;
struct Map;
struct MissionBase;
struct QuestBase;
struct QuestInfo;
struct QuestRewardBase;
struct QuestTicker;
struct Stage;
struct StageBase;
}  // namespace Quest
namespace Result {
struct RewardItem;
}
namespace Setting {
struct GetUserWordListResponse;
}
namespace Tower {
struct TowerBase;
struct TowerInfo;
}  // namespace Tower
namespace User {
struct Item;
struct NoticeDetail;
struct UserInfo;
}  // namespace User
}  // namespace Ivra::Http
namespace Ivra::Scenes {
namespace Common {
class AbilityComboBoostData;
class AbilityData;
struct AbilityLuckBoostData;
struct AdventureBaseData;
struct AmuletData;
class BattleData;
class BgSetData;
class CardData;
struct CardLvExp;
struct CollectWordData;
struct CollectWordEventData;
struct CollectWordMissionData;
class DeckData;
struct DungeonWordsData;
struct EnemyActionPatternConditionData;
struct EnemyActionPatternData;
struct EnemyData;
class EnemySkillData;
class EquipData;
struct EventData;
class EventProgress;
struct EvolveData;
struct ItemData;
class LimitBonusData;
struct MissionData;
class QuestData;
class QuestProgress;
struct QuestRewardData;
struct QuestSelect;
class RecommendDeckData;
struct ResultData;
class SkillData;
struct SkillEffectData;
struct SkillEffectSetData;
struct SkillLuckBoostData;
class SkillTriggerData;
class StageData;
struct TowerBaseData;
struct TowerData;
class WaveData;
}  // namespace Common
namespace Map::UpdateInfoDialog {
struct Argument;
}
}  // namespace Ivra::Scenes

namespace Ivra::Util {

class MapRecorder;
class SceneReserver;
class SceneResourceContainer;

// The client's game database, in memory. It holds the master tables that the title screen loads, and the player's state
// as the latest answers of the server tell it. Every screen and the battle reach it as Context::data().
//
// Records are shared: what is handed out is the store's own, and whoever keeps it sees later changes. What the caller
// may change freely is made for him, and says so: cards, decks, abilities. What isn't known reads as nullptr, 0 or an
// empty list.
//
// A load of a master table (the operations that take rows) replaces what the table held and answers how many entries it
// has now. Of two rows with one number only one counts. LoadMasterTable finds the load for a table's key.
class IDataRepository : public IWordTables {
public:
    // Data of the server that an action has made stale, until an answer refreshes it.
    enum class REQUEST : int32_t { MAP_REQUEST, GACHA_REQUEST, CARD_REQUEST, AP_REQUEST };
    // The world's screens; the hub returns to the one that was used last.
    enum class MAP_STATUS : int32_t { TOP, NORMAL, BRING_UP, TOWER, TRIAL, AMULET, ADVENTURE, EVENTLIST };
    // How far the player has come with the panels of missions; 0 before the server has told it.
    enum class PANEL_PROGRESS : int32_t {
        BEGINGER_PANEL2_NOT_CREARED = 1,
        BEGINNER_PANEL2_CLEARED,
        BEGINNER_PANEL3_CLEARED,
        MASTER_PANEL_CREARED,
    };

    IDataRepository();
    ~IDataRepository() override;

    // ---- What belongs to single features

    Repository::AdventureBossRepository& AdventureBossRepository() { return adventureBossRepository_; }
    Repository::AdventureDataRepository& AdventureDataRepository() { return adventureDataRepository_; }
    Repository::TrialEventRepository& TrialEventRepository() { return trialEventRepository_; }
    Repository::TrialLibraryDataRepository& TrialLibraryRepository() { return trialLibraryRepository_; }
    Repository::GachaDataRepository& GachaRepository() { return gachaRepository_; }
    StampDataRepository& StampRepository() { return stampRepository_; }
    Repository::CatalogRepository& CatalogRepository() { return catalogRepository_; }
    Repository::UserStampDeckRepository& UserStampDeckRepository() { return userStampDeckRepository_; }
    Repository::BattlePassRepository& BattlePassRepository() { return battlePassRepository_; }
    Repository::CompetitionRepository& CompetitionRepository() { return competitionRepository_; }
    Repository::BattleLogRepository& BattleLogRepository() { return battleLogRepository_; }
    Repository::AnniversaryEventRepository& AnniversaryEventRepository() { return anniversaryEventRepository_; }
    Repository::UserLevelTierRepository& UserLevelTierRepository() { return userLevelTierRepository_; }
    Repository::MultiGachaRepository& MultiGachaRepository() { return multiGachaRepository_; }
    Repository::FieldDataRepository& FieldDataRepository() { return fieldDataRepository_; }
    Util::MapRecorder& MapRecorder() { return *mapRecorder_; }
    SceneResourceContainer& resourcesContainer() { return *resourcesContainer_; }
    BattleResumeData& resumeData() { return resumeData_; }
    Scenes::Map::Exchange::Filter::ExchangeFilterData& ExchangeFilterData() { return exchangeFilterData_; }
    // The player's choices for rooms of quests, for the rest of the run.
    Scenes::Map::Quest::Multi::Room::Setting::MultiRoomSetting& getMultiRoomSetting() { return multiRoomSetting_; }
    // The word search; it lives in the scene and is made there when it is missing.
    WordLogic* WordLogicInstance() const;

    // ---- What screens leave for each other

    std::string baseDataUrl;        // the game server's address
    std::string UserPolicyVersion;  // of the terms of use, as the server has them
    std::set<REQUEST> requestInformation;
    int32_t selectedBattleQuestId = 0;  // the quest that was entered from a list of events or trials
    std::string eventClearName;         // the event whose end the hub is to celebrate
    MAP_STATUS SaveMapStatus = MAP_STATUS::TOP;
    int32_t SavePageNum = 1;                                                     // the home screen's page
    std::shared_ptr<Scenes::Common::EventData> SaveEventData_OnEventListDialog;  // to be opened again on return
    std::shared_ptr<Scenes::Common::QuestSelect> SaveEventQuestSelect;
    int32_t SaveUserRank_Open = 0;  // the rank whose new feature home still has to show: 10, 15, 20, 60 or 0
    std::shared_ptr<Scenes::Map::UpdateInfoDialog::Argument> UpdateInfoDialogArgument;
    std::string BgmHome = "bgm_map";
    // The evolution guide's filters: for each of its tabs the state of each switch.
    std::map<int32_t, std::vector<bool>> EvolveFilterElement;
    std::map<int32_t, std::vector<bool>> EvolveFilterRarity;
    PANEL_PROGRESS PanelProgress{};
    std::vector<int32_t> TrialCycleIds;
    std::vector<int32_t> ReleasedQuestIdList;            // by the last battle, until they were shown
    Records<Scenes::Common::CardData> UserCardDataList;  // as the player has sorted and filtered them
    std::shared_ptr<Http::Setting::GetUserWordListResponse> UserWordListResponse;
    bool UpdateUserWordListFlg = true;  // the word list is to be fetched before it is shown
    bool LoginBonusExeFlag = false;     // the login bonus was shown
    Records<Http::LoadingEvent> loadingEventDatas;
    bool IsUpdateProfile = false;  // the profile has changed since the last request of the chat
    Records<Http::InfoData::InfoDataInfo> infoDataList;
    std::string guildKickMsg;
    int32_t guildKickType = 0;
    int32_t guildMultiRoomNum = 0;
    int32_t homeFreeGachaGuideGachaId = 0;
    std::shared_ptr<Http::Home::MinigameHomeIcon> miniGameIcon;
    std::vector<int32_t> trialIconCardIdList;
    int32_t eventBadgeHash = 0;  // hashes of the lists: another one than the player saw last shows the "new" badge
    int32_t trialBadgeHash = 0;
    int32_t amuletBadgeHash = 0;
    int64_t towerEndTs = 0;
    bool eventOpenStatus = false;
    std::string friendInviteCampaignId;
    int32_t isFriendInv = 0;                                         // 1: friends can't be invited
    std::shared_ptr<Scenes::Common::BattleData> selectedBattleData;  // the battle being prepared, fought or reported
    std::shared_ptr<Scenes::Common::ResultData> resultBattleData;    // how the last battle ended
    std::shared_ptr<Scenes::Common::QuestData> RetryQuestData;       // to be offered again after a retreat
    std::shared_ptr<Http::User::NoticeDetail> presentNotice;         // badges of the menu
    std::shared_ptr<Http::User::NoticeDetail> evoNaviNotice;
    // Never nullptr.
    const std::shared_ptr<Http::User::NoticeDetail>& homeworkNotice();
    void SetHomeworkNotice(std::shared_ptr<Http::User::NoticeDetail> notice) { homeworkNotice_ = std::move(notice); }
    const Records<Http::User::NoticeDetail>& panelMissionNotices() const { return panelMissionNotices_; }
    void SetPanelMissionNotices(Records<Http::User::NoticeDetail> notices) {
        panelMissionNotices_ = std::move(notices);
    }
    std::vector<std::string> panelIconImages;
    Records<Http::Quest::QuestTicker> TickerList;
    Records<Http::Home::AvailableFunctionFlag> AvailableFunctionList;

    // Overlays that are to open again after a battle or a change of scene; see SceneReserver.
    Util::SceneReserver& SceneReserver() { return *sceneReserver_; }
    bool AddAppointmentScene(const std::string& scene_id);
    bool IsAppointmentScene(const std::string& scene_id) const;
    void SaveAppointmentScene(const std::string& scene_id, Engine::Value argment);
    void RemoveAppointmentScene(const std::string& scene_id);

    // ---- The player

    std::shared_ptr<Http::User::UserInfo> user;
    int64_t userTime = 0;                                               // on the server's clock, when it told him whole
    int32_t UpdateUser(std::shared_ptr<Http::User::UserInfo> newUser);  // nullptr keeps the old record and answers 0
    void UpdateGuildId(int32_t guildId);

    std::shared_ptr<Http::User::Item> GetUserItem(int32_t item_id) const;
    void UpdateUserItem(int32_t item_id, int32_t num);  // only of an item that the player has
    int32_t GetWordling() const;                        // three items that growth uses up
    int32_t GetKoedamaHp() const;
    int32_t GetKoedamaAtk() const;
    bool HasUserEquipData() const;

    // Decks. A DeckData is made for the caller; its cards are copies in the form that they take in the deck.
    int32_t UpdateDeckData(const Records<Http::Card::Deck>& deckList);
    int32_t UpdateDeckData(std::shared_ptr<Http::Card::Deck> deck);
    void ClearDeckData();
    // An empty deck for a number that isn't known; nullptr while no deck is.
    std::shared_ptr<Scenes::Common::DeckData> GetUserDeck(int32_t deckNo) const;
    std::shared_ptr<Scenes::Common::DeckData> selectedUserDeck() const { return GetUserDeck(selectedDeckNo()); }
    Records<Scenes::Common::DeckData> allUserDecks() const;
    bool SelectUserDeck(int32_t deckNo);  // false for a deck that isn't known
    // These two lie in the settings.
    int32_t selectedDeckNo() const;
    void SetSelectedDeckNo(int32_t deckNo);
    int32_t lastUsedDeckNo() const;
    void SetLastUsedDeckNo(int32_t deckNo);

    // ---- Cards. The forms of one character are a family: they share their `evolve_base_id`.

    int32_t CreateCardBase(std::vector<Http::Card::CardBase> rows);
    const Table<const Http::Card::CardBase>& CardBaseDataList() const;
    std::shared_ptr<const Http::Card::CardBase> GetCardBase(int32_t card_base_id) const;
    // The forms of a family by their base ids, in the order of the master table.
    std::vector<std::pair<int32_t, std::shared_ptr<const Http::Card::CardBase>>> GetCardBaseAllEvolve(
        int32_t evolve_base_id) const;
    // The highest values that any card can reach: the ends of the gauges.
    float GetCardMaxHp() const;
    float GetCardMaxATK() const;
    int32_t CreateCardGroupBase(const std::vector<Http::CardGroup::CardGroupBase>& rows);
    const std::map<int32_t, std::string>& CardGroupList() const;

    // The player's own cards.
    void InitUserCardData();
    // Takes over a card as it is now. A card that changed its form is replaced in the decks, too. Answers 1 when the
    // player's cards are not the same as before, 0 when only the card's values changed.
    int32_t UpdateUserCardData(std::shared_ptr<Http::Card::CardInfo> newCardData, bool isUpdateIndex);
    int32_t UpdateUserCardDataList(const Records<Http::Card::CardInfo>& cards);
    void UpdateCardIndex();
    bool hasUserCards() const;  // and they are up to date
    std::shared_ptr<Http::Card::CardInfo> GetUserCardByBaseId(int32_t card_base_id) const;
    std::vector<int32_t> GetUserCardEvolveIds() const;
    int32_t GetFullLuckCardNum() const;

    // Card models, made for the caller.
    Records<Scenes::Common::CardData> GetUserCardData() const;
    std::shared_ptr<Scenes::Common::CardData> GetCardDataByBaseId(
        int32_t card_base_id) const;  // a sample, if not owned
    std::shared_ptr<Scenes::Common::CardData> GetCardDataByCardId(int64_t card_id) const;
    std::shared_ptr<Scenes::Common::CardData> GetCardDataByEvolveId(int32_t evolveCardBaseId) const;
    // The card that stands for a player: his leader, or the figure that the owner of such a card has chosen for it.
    std::shared_ptr<Scenes::Common::CardData> GetLeaderCardData(int32_t leader_chara_id) const;

    int32_t UpdateEvolveBase(std::vector<Http::Card::EvolveBase> rows);
    std::shared_ptr<Scenes::Common::EvolveData> GetEvolveDataByEvolveId(int32_t evolveId) const;
    std::shared_ptr<Scenes::Common::EvolveData> GetEvolveDataByBaseId(int32_t baseId) const;  // from or to this form
    // The evolution guide. A card that stands in both lists counts in the first.
    void UpdateEvolveNaviCards(const Records<Http::Card::EvolveNaviCard>& evolveCards,
                               const Records<Http::Card::EvolveNaviCard>& evolveLessCards);
    bool hasEvolveNaviCards() const;
    std::shared_ptr<Http::Card::EvolveNaviCard> GetEvolveNaviCard(int32_t baseId) const;

    int32_t UpdateLvUpBase(std::vector<Http::Card::CardLvExpBase> rows);
    std::shared_ptr<Scenes::Common::CardLvExp> GetLvUpData(int32_t rarity, int32_t level) const;
    // From a level on, up to the first that the table lacks.
    Records<Scenes::Common::CardLvExp> GetLvUpDataToMax(int32_t rarity, int32_t level, int32_t maxLv) const;

    int32_t UpdateLimitBonusBase(std::vector<Http::Battle::LimitBonusBase> rows);
    std::shared_ptr<Scenes::Common::LimitBonusData> GetLimitBonusData(int32_t limitBonusId) const;
    int32_t UpdateLimitBonusItemGroupBase(const std::vector<Http::LimitBonusItemGroup::LimitBonusItemGroupBase>& rows);
    // The items that serve one family alone. An item that the master lacks is a nullptr in the list.
    Records<Scenes::Common::ItemData> GetLimitBonusItemDataByCardID(int32_t cardID) const;
    int32_t CountLimitBonusItemTarget(int32_t itemID) const;  // how many families it serves; -1 for any

    // ---- Quests, stages and maps

    int32_t UpdateQuestBase(std::vector<Http::Quest::QuestBase> rows);
    int32_t UpdateQuestData(const Records<Http::Quest::QuestInfo>& quests);
    std::shared_ptr<Scenes::Common::QuestData> GetQuestData(int32_t questId) const;
    // In the order of the master table; event 0 has all quests outside events.
    const Records<Scenes::Common::QuestData>& GetQuestDataListByEventId(int32_t event_id) const;
    bool isQuestClear(int32_t mapId, int32_t level, int32_t stageId) const;  // `stageId` counts within its map
    // The highest difficulty at which a stage was cleared when the list was last made; 0 for none.
    void makeClearQuestList();
    int32_t getClearLevel(int32_t stageID) const;

    int32_t UpdateStageBase(std::vector<Http::Quest::StageBase> rows);
    // The player's state of a stage, and of its quests.
    void UpdateStageData(const std::shared_ptr<Http::Quest::Stage>& stage);
    int32_t UpdateStageData(const Records<Http::Quest::Stage>& stages);
    void DeleteStageDatas(int32_t mapId);
    std::shared_ptr<Scenes::Common::StageData> GetStageData(int32_t mapId, int32_t stageId) const;
    std::shared_ptr<Scenes::Common::StageData> GetStageData(int32_t stageId) const;  // on whichever map
    const Table<Scenes::Common::StageData>& GetStageDataListByMapId(int32_t mapId) const;
    std::shared_ptr<const Http::Quest::StageBase> GetStageBaseByStageId(int32_t stageId) const;
    bool isStageClear(int32_t mapID, int32_t stageID) const;  // at least one of its quests

    // Areas, the parts of a map that grow. Nothing given keeps them as they are.
    int32_t UpdateAreaData(const std::optional<Records<Http::Quest::Area>>& areas);
    const Table<Http::Quest::Area>& GetMapAreaData(int32_t mapId) const;
    int32_t totalAreaNum(int32_t mapId) const;
    std::shared_ptr<Http::Quest::Area> GetAreaData(int32_t mapId, int32_t areaID) const;  // of level 0 when unknown
    // The levels that areas had before they grew last, so that the map can show the difference.
    void initAreaLevel();
    void updateAreaLevel(int32_t mapId, int32_t areaId, int32_t lv);  // the first level that is given stays
    int32_t GetAreaLevel(int32_t mapId, int32_t areaId) const;        // -1 for none

    int32_t UpdateMapLocateData(std::vector<Http::Quest::Map> rows);          // the first row of a map counts
    std::shared_ptr<const Http::Quest::Map> GetMapData(int32_t mapId) const;  // never nullptr
    std::string GetMapName(int32_t mapId) const;

    int32_t UpdateWaveBase(std::vector<Http::Battle::WaveBase> rows);
    std::shared_ptr<Scenes::Common::WaveData> GetWaveDataByUniqueId(int64_t uniqueId) const;
    Records<Scenes::Common::WaveData> GetWaveDataByQuestId(int32_t questId) const;
    std::shared_ptr<Scenes::Common::EnemyData> GetQuestBossEnemy(int32_t questId) const;
    int32_t UpdateMissionBase(std::vector<Http::Quest::MissionBase> rows);
    Records<Scenes::Common::MissionData> GetMissionDataByQuestId(int32_t questId) const;
    int32_t UpdateBgSetBase(std::vector<Http::Battle::BgSetBase> rows);
    std::shared_ptr<Scenes::Common::BgSetData> GetBgSetData(int32_t setId) const;
    std::shared_ptr<Scenes::Common::BgSetData> GetBgSetData() const;  // of the selected battle
    int32_t UpdateBtlTutorialBase(std::vector<Http::Battle::BtlTutorialBase> rows);
    std::shared_ptr<const Http::Battle::BtlTutorialBase> GetBtlTutorialBase(int64_t waveId) const;
    int32_t UpdateRecommendDeckBase(std::vector<Http::RecommendDeckBase> rows);
    std::shared_ptr<Scenes::Common::RecommendDeckData> GetRecommendDeckData(int32_t questId) const;

    // Where the player stands on the map; nullptr until initQuestProgress.
    void initQuestProgress();
    const std::shared_ptr<Scenes::Common::QuestProgress>& GetQuestProgress() const { return questProgress_; }
    std::shared_ptr<Scenes::Common::EventProgress> getEventProgress() const;
    void updateQuestOpenList(const std::optional<Records<Http::Quest::Area>>& areas,
                             const std::shared_ptr<Http::Quest::QuestInfo>& clearQuest);
    std::vector<int32_t> GetOpenStageList() const;
    void ClearOpenStageList();
    bool isNewOpen(MapElement map, int32_t stageID) const;
    void updateClearQuest(const std::shared_ptr<Http::Quest::QuestInfo>& clearQuest);
    static void DefaultPrefsStageLevel(bool isFullOpen);

    // What a battle has just brought and the hub still has to show; nullptr for nothing.
    void updateGetItem(std::shared_ptr<Http::Result::RewardItem> item) { getItem_ = std::move(item); }
    const std::shared_ptr<Http::Result::RewardItem>& getGetItem() const { return getItem_; }

    // The stage and the map of the events of one type.
    static int32_t GetStageIdByEventType(int32_t eventType);
    static int32_t GetMapIdByEventType(int32_t eventType);

    // ---- Rewards and the way through the story

    int32_t UpdateQuestRewardBase(std::vector<Http::Quest::QuestRewardBase> rows);
    const Records<Scenes::Common::QuestRewardData>& SeekQuestRewardDataByPackId(int64_t packId) const;
    // What a quest can bring, or all quests of its trial: each thing once, the most precious first. `slot_no` of these
    // rows is what they are sorted by, and `num` is 0.
    Records<Scenes::Common::QuestRewardData> GetQuestClearRewardListAll(int32_t quest_id) const;
    // The quest that comes next on each map of the story.
    Records<Scenes::Common::QuestData> GetProgressQuestDataList() const;
    // A quest that tells how far the player has come on the new continent; 0 before it.
    int32_t GetNewContinentProgress() const;

    // ---- What battles are made of

    int32_t UpdateSkillBase(std::vector<Http::Battle::SkillBase> rows);
    int32_t UpdateSkillData(const Records<const Scenes::Common::SkillData>& skills);
    std::shared_ptr<const Scenes::Common::SkillData> GetSkillData(int32_t skillId) const;
    std::shared_ptr<Scenes::Common::SkillData> GetSkillDataClone(int32_t skillId) const;  // to be changed
    int32_t UpdateSkillEffectBase(std::vector<Http::Battle::SkillEffectBase> rows);
    std::shared_ptr<const Scenes::Common::SkillEffectData> GetSkillEffectData(int32_t effectId) const;
    // The kind of an effect shows in its name.
    bool IsDrmEffect(int32_t effectId) const;
    bool IsUniqueEffect(int32_t effectId) const;
    bool IsDclEffect(int32_t effectId) const;
    int32_t UpdateSkillEffectSetBase(std::vector<Http::Battle::SkillEffectSetBase> rows);
    std::shared_ptr<const Scenes::Common::SkillEffectSetData> GetSkillEffectSetData(int32_t skillEffectSetId) const;
    int32_t UpdateSkillTriggerBase(std::vector<Http::Battle::SkillTriggerBase> rows);
    std::shared_ptr<const Scenes::Common::SkillTriggerData> GetSkillTriggerData(int32_t triggerId) const;
    int32_t UpdateSkillOptionBase(std::vector<Http::Battle::SkillOptionBase> rows);
    std::shared_ptr<const Scenes::Common::SkillLuckBoostData> GetSkillOptionData(int32_t boostId) const;

    // Abilities are made for the caller; one without effects for an id that isn't known.
    int32_t UpdateAbilityBase(std::vector<Http::Battle::AbilityBase> rows);
    std::shared_ptr<Scenes::Common::AbilityData> GetAbilityData(int32_t abilityId) const;
    int32_t UpdateEnemyAbilityBase(std::vector<Http::Battle::EnemyAbilityBase> rows);
    std::shared_ptr<Scenes::Common::AbilityData> GetEnemyAbilityData(int32_t abilityId) const;
    int32_t UpdateAbilityLuckBoostBase(std::vector<Http::Battle::AbilityOptionBase> rows);
    std::shared_ptr<const Scenes::Common::AbilityLuckBoostData> GetAbilityLuckBoostData(int32_t boostId) const;
    int32_t UpdateAbilityComboBoostBase(std::vector<Http::Battle::AbilityComboBoostBase> rows);
    // The factor of a combo ability; 1 where the table says nothing.
    Engine::Decimal GetAbilityComboBoostData(int32_t boostId, int32_t comboNum) const;

    int32_t UpdateEnemyBase(std::vector<Http::Battle::EnemyBase> rows);
    std::shared_ptr<Scenes::Common::EnemyData> GetEnemyData(int32_t uniqueId) const;
    int32_t UpdateEnemySkillBase(std::vector<Http::Battle::EnemySkillBase> rows);
    std::shared_ptr<Scenes::Common::EnemySkillData> GetEnemySkillData(int32_t skillId) const;  // with `isSkill` set
    int32_t UpdateEnemyActionPatternBase(std::vector<Http::Battle::EnemyActionPatternBase> rows);
    std::shared_ptr<Scenes::Common::EnemyActionPatternData> GetEnemyActionPattern(int32_t pattern_id) const;
    int32_t UpdateEnemyActionPatternConditionBase(std::vector<Http::Battle::EnemyActionPatternConditionBase> rows);
    std::shared_ptr<Scenes::Common::EnemyActionPatternConditionData> GetEnemyActionPatternCondition(
        int32_t condition_id) const;
    int32_t UpdateDungeonWordsBase(std::vector<Http::Battle::DungeonWordsBase> rows);
    Records<Scenes::Common::DungeonWordsData> GetDungeonWords(int32_t dungeonWordsId) const;

    int32_t UpdateWordBase(std::vector<Http::Word::WordBase> rows);
    std::shared_ptr<Scenes::Common::WordData> getWordData(int32_t id) const override;
    std::vector<int32_t> getWordDataIDs(int32_t len) const override;
    int32_t UpdateThemeBase(std::vector<Http::ThemeBase> rows);
    std::shared_ptr<Scenes::Common::ThemeData> GetThemeData(int32_t theme_id) const override;
    Records<Scenes::Common::ThemeData> GetThemeDataAll() const;
    int32_t UpdateHomeworkFilterBase(std::vector<Http::Homework::HomeworkFilterBase> rows);
    Records<const Http::Homework::HomeworkFilterBase> GetHomeworkFilter() const;

    int32_t UpdateItemBase(std::vector<Http::Item::ItemBase> rows);
    std::shared_ptr<Scenes::Common::ItemData> GetItemData(int32_t uniqueId) const;
    int32_t UpdateEquipItemBase(std::vector<Http::EquipItem::EquipItemBase> rows);
    std::shared_ptr<Scenes::Common::EquipData> GetEquipItemData(int32_t uniqueId) const;
    int32_t UpdateAmuletBase(std::vector<Http::Amulet::AmuletBase> rows);
    std::shared_ptr<Scenes::Common::AmuletData> GetAmuletData(int32_t uniqueId) const;

    // ---- Events

    int32_t UpdateEventBase(std::vector<Http::Event::EventBase> rows);
    std::shared_ptr<Scenes::Common::EventData> GetEventData(int32_t eventId) const;
    Records<Scenes::Common::EventData> GetEventDatas() const;
    // The banners of the event list.
    void UpdateNormalDisplayData(std::shared_ptr<Http::Event::Display> display);
    Records<Http::Event::Display> DisplayDatas() const;

    // Trials: those that can be played, those that are closed, those that the player reopened, and those that turn up
    // after other battles. Adding one replaces the entry of the same event.
    void UpdatePlayableTrialEventList(Records<Http::Event::EventInfo> trials);
    void UpdateUnplayableTrialEventList(Records<Http::Event::EventInfo> trials);
    void UpdateOpenningTrialEventList(Records<Http::Event::EventInfo> trials);
    void UpdateExtraTrialEventList(Records<Http::Event::EventInfo> trials);
    void AddPlayableTrialEventList(const std::shared_ptr<Http::Event::EventInfo>& trial);
    void AddOpenningTrialEventList(const std::shared_ptr<Http::Event::EventInfo>& trial);
    void AddExtraTrialEventList(const std::shared_ptr<Http::Event::EventInfo>& trial);
    Records<Http::Event::EventInfo> GetPlayableTrialEventList() const;  // only trials proper
    const Records<Http::Event::EventInfo>& GetUnplayableTrialEventList() const { return unplayableTrials_; }
    const Records<Http::Event::EventInfo>& GetOpenningTrialEventList() const { return openingTrials_; }
    const Records<Http::Event::EventInfo>& GetExtraTrialEventList() const { return extraTrials_; }
    bool CheckOpenningTrialEvent(const Http::Event::EventInfo& trial) const;
    // In the order in which the lists show them.
    Records<Http::Event::EventInfo> GetSortedTrialDataList() const;
    Records<Http::Event::EventInfo> GetSortedUnplayableTrialDataList() const;
    // The trials of a map, without those that the player reopened.
    void UpdateTrialDataMapId(const Records<Http::Event::EventInfo>& trials, int32_t map_id);
    std::shared_ptr<Http::Event::EventInfo> GetTrialData(int32_t event_id, int32_t map_id) const;
    Records<Http::Event::EventInfo> getTrialDatasByMapId(int32_t map_id) const;

    // What the lists sort trials by. A trial whose event the master lacks answers false or 0.
    std::vector<int32_t> GetEventDifficulty(const Http::Event::EventInfo& trial) const;  // of each of its quests
    bool IsBeginnerTrial(const Http::Event::EventInfo& trial) const;
    bool IsLibraryTrial(const Http::Event::EventInfo& trial) const;
    bool IsExtraEncountTrial(const Http::Event::EventInfo& trial) const;
    int32_t IsAttentionTrial(const Http::Event::EventInfo& trial) const;  // how urgently it is recommended now
    int32_t GetTrialRarity(const Http::Event::EventInfo& trial) const;
    int32_t GetTrialDifficulty(const Http::Event::EventInfo& trial) const;
    bool IsLucBressMaxTrial(const Http::Event::EventInfo& trial) const;  // its card can't get any better
    bool IsTrialEventExpire(const Http::Event::EventInfo& trial) const;

    // The tower. There is one at a time.
    void UpdateTowerBaseData(std::shared_ptr<Http::Tower::TowerBase> tower);
    const std::shared_ptr<Scenes::Common::TowerBaseData>& GetTowerBaseData() const { return towerBase_; }
    std::shared_ptr<Scenes::Common::TowerBaseData> GetTowerBaseData(int32_t stageId) const;
    std::shared_ptr<Scenes::Common::TowerBaseData> GetTowerBaseDataById(int32_t id) const;
    void UpdateTowerData(std::shared_ptr<Http::Tower::TowerInfo> tower);
    // Takes over the state after a battle, if it is about this tower. False while there is none.
    bool UpdateTowerDataSingle(std::shared_ptr<Http::Tower::TowerInfo> tower);
    const std::shared_ptr<Scenes::Common::TowerData>& GetTowerData() const { return tower_; }
    std::shared_ptr<Scenes::Common::TowerData> GetTowerDataById(int32_t id) const;

    int32_t UpdateAdventureBaseData(std::vector<Http::Adventure::AdventureBase> rows);
    const Records<Scenes::Common::AdventureBaseData>& GetAdventureBaseDataList() const;
    std::shared_ptr<Scenes::Common::AdventureBaseData> GetAdventureBaseData(int32_t eventId) const;
    std::shared_ptr<Scenes::Common::AdventureBaseData> GetAdventureBaseData() const;  // the one that runs now
    // Whether a wave is fought: the rare boss of an adventure doesn't always show itself.
    bool AdventureBossActive(const Scenes::Common::QuestData& questData,
                             const Scenes::Common::WaveData& waveData) const;

    int32_t UpdateCollectWordEventData(const Records<Http::CollectWord::CollectWordInfo>& events);
    const Records<Scenes::Common::CollectWordEventData>& GetCollectWordEventData() const;
    std::shared_ptr<Scenes::Common::CollectWordEventData> GetCollectWordEventData(int32_t collectId) const;
    int32_t UpdateCollectWordData(std::vector<Http::CollectWord::CollectWordBase> rows);
    const Records<Scenes::Common::CollectWordData>& GetCollectWordData() const;
    std::shared_ptr<Scenes::Common::CollectWordData> GetCollectWordData(int32_t collectId) const;
    int32_t UpdateCollectWordMissionData(std::vector<Http::CollectWord::CollectWordMissionBase> rows);
    const Records<Scenes::Common::CollectWordMissionData>& GetCollectWordMissionData() const;

    // What the server has switched on in the game, by AvailableFunctionList.
    bool CheckFunctionFlag(int32_t type) const;
    bool IsDispMei() const { return CheckFunctionFlag(1); }
    bool IsDispHunterSecondHalf() const { return CheckFunctionFlag(3); }
    bool IsDispHeaven() const { return CheckFunctionFlag(4); }
    bool IsDispFreezeGimmick() const { return CheckFunctionFlag(6); }
    bool IsDispLandMine() const { return CheckFunctionFlag(7); }
    bool IsDispMutation() const { return CheckFunctionFlag(8); }
    bool IsDispOblivion() const { return CheckFunctionFlag(9); }

    // ---- The rest

    int32_t UpdateBannerBase(std::vector<Http::BannerBase> rows);
    Records<const Http::BannerBase> GetBannerBase(int32_t display_id) const;  // all that hang in one place
    std::shared_ptr<const Http::BannerBase> GetBannerBaseData(int32_t banner_id) const;
    int32_t UpdateWebViewURLBase(const std::vector<Http::WebViewURLBase>& rows);
    std::string GetWebViewURLBase(const std::string& key) const;  // with the account's id in it

    int32_t UpdateCPProduct(const Records<ZLKIT::InAppPurchase::ProductInfo>& products);
    bool hasCPProductInfo() const { return !products_.empty(); }
    std::shared_ptr<ZLKIT::InAppPurchase::ProductInfo> GetCPProductInfo(const std::string& product_id) const;

    // Nothing given keeps them; otherwise the hub shows the bonuses again.
    void updateLoginBonus(const std::optional<Records<Http::LoginBonus::LoginBonusInfo>>& bonuses);
    const Records<Http::LoginBonus::LoginBonusInfo>& LoginBonuses() const { return loginBonuses_; }
    bool hasLoginBonuses() const { return !loginBonuses_.empty(); }

    // Which rooms of a list the player hasn't seen in the list before.
    void recordRoomID(const Records<Http::ActRoom::ActRoom>& rooms);
    bool isNewRoom(int64_t roomID) const;

    // Measures how fast battles run; see AverageFrameRate.
    void initAverageFrameRate();
    void startAverageFrameRate();
    void updateAverageFrameRate();

private:
    struct Tables;  // the master tables, and the player's state that lies over them

    std::shared_ptr<Http::Event::EventInfo> LibraryEventOf(const Scenes::Common::QuestData& quest) const;
    Records<Scenes::Common::QuestRewardData> GetQuestClearRewardList(const Scenes::Common::QuestData& quest) const;
    int32_t GetProgressByMapId(int32_t mapId) const;

    std::unique_ptr<Tables> tables_;

    std::shared_ptr<Http::User::NoticeDetail> homeworkNotice_;
    Records<Http::User::NoticeDetail> panelMissionNotices_;
    std::shared_ptr<Scenes::Common::QuestProgress> questProgress_;
    std::shared_ptr<Http::Result::RewardItem> getItem_;
    Records<Http::Event::EventInfo> playableTrials_;
    Records<Http::Event::EventInfo> unplayableTrials_;
    Records<Http::Event::EventInfo> openingTrials_;
    Records<Http::Event::EventInfo> extraTrials_;
    std::shared_ptr<Scenes::Common::TowerBaseData> towerBase_;
    std::shared_ptr<Scenes::Common::TowerData> tower_;
    Table<ZLKIT::InAppPurchase::ProductInfo, std::string> products_;
    Records<Http::LoginBonus::LoginBonusInfo> loginBonuses_;
    std::map<int64_t, bool> isRoomNew_;  // by room id
    std::optional<Scenes::FrameRate::AverageFrameRate> averageFrameRate_;

    Repository::AdventureBossRepository adventureBossRepository_;
    Repository::AdventureDataRepository adventureDataRepository_;
    Repository::TrialEventRepository trialEventRepository_{*this};
    Repository::TrialLibraryDataRepository trialLibraryRepository_{*this};
    Repository::GachaDataRepository gachaRepository_;
    StampDataRepository stampRepository_;
    Repository::CatalogRepository catalogRepository_;
    Repository::UserStampDeckRepository userStampDeckRepository_;
    Repository::BattlePassRepository battlePassRepository_{*this};
    Repository::CompetitionRepository competitionRepository_;
    Repository::BattleLogRepository battleLogRepository_;
    Repository::AnniversaryEventRepository anniversaryEventRepository_;
    Repository::UserLevelTierRepository userLevelTierRepository_;
    Repository::MultiGachaRepository multiGachaRepository_;
    Repository::FieldDataRepository fieldDataRepository_;
    BattleResumeData resumeData_;
    Scenes::Map::Exchange::Filter::ExchangeFilterData exchangeFilterData_;
    Scenes::Map::Quest::Multi::Room::Setting::MultiRoomSetting multiRoomSetting_;
    std::unique_ptr<Util::SceneReserver> sceneReserver_;
    std::unique_ptr<Util::MapRecorder> mapRecorder_;
    std::unique_ptr<SceneResourceContainer> resourcesContainer_;
};

using DataRepository = IDataRepository;

}  // namespace Ivra::Util
