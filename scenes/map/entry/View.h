#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/common/dialog/View.h"

namespace Ivra::Http::Result {
struct RewardItem;
}
namespace Ivra::Scenes::Common {
class CardData;
class DeckData;
class DeckView;
class DropItemPart;
class QuestData;
struct DeckCardData;
struct QuestRewardData;
}  // namespace Ivra::Scenes::Common
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Map::Quest::Entry {

class Model;

// What the player sees of the sortie: the quest, what it can bring, his decks to swipe through, and one button to go
// alone and one to go with others. It decides nothing; taps go to whoever has set the callbacks.
class View : public Common::Dialog::View {
public:
    enum class QuestMode : int32_t { ALL, SINGLE, MULTI };

    // A way into the battle, with what it costs. The retry after a battle has one, too.
    class EntryButton {
    public:
        Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnEntry;
        Engine::Ref<Engine::SceneObject> objCostRoot;
        Engine::Ref<Engine::Image> imgCostIcon;
        Engine::Ref<Engine::Text> txtCostNum;
        Engine::OptionalRef<Engine::SceneObject> objEntryInfo;  // a line of notes that comes and goes
        Engine::OptionalRef<Engine::Image> imgBadge;
        Engine::OptionalRef<Engine::SceneObject> objNoContinue;
        Engine::OptionalRef<Engine::SceneObject> obj_multi_luk_bonus;
        RECORD(EntryButton, btnEntry, objCostRoot, imgCostIcon, txtCostNum, objEntryInfo, imgBadge, objNoContinue,
               obj_multi_luk_bonus)

        std::shared_ptr<Common::QuestData> quest_data;
        QuestMode quest_mode = QuestMode::ALL;

        void SetupApData(std::shared_ptr<Common::QuestData> quest, QuestMode mode);
        // Counts a discounted cost down from the full one. Whoever owns the button runs it.
        Engine::Routine AnimeDiscountAp();
    };

    std::function<void()> animeDialogEntryEnd;  // the dialog stands open
    std::function<void()> onClickQuestStartSingle, onClickQuestStartMulti, onClickDeckEditor, onClickEquipChange,
        onClickRecommendDeck, onClickMissionConditions;
    std::function<void(const Common::DeckCardData&)> onDeckCardIcon;
    std::function<void()> onDeckScrollUpdate, onDeckScroll;
    std::function<void(const std::shared_ptr<Common::DeckData>&)> onDeckScrollFix;
    std::function<void(const std::shared_ptr<Http::Result::RewardItem>&)> onClickRewardItem;
    std::function<void()> onClickField;

    Engine::Ref<Engine::Text> txtStageName, txtQuestDesc;
    Engine::Ref<Engine::Image> imgElement;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnMissionConditions;
    std::vector<Engine::Ref<Engine::Image>> imgMissionStatus;
    Engine::SpriteAsset spriteMissionStatusOn, spriteMissionStatusOff;
    Engine::Ref<Engine::SceneObject> objBadgeEvent;
    Engine::Ref<Engine::SceneObject> fieldRoot;
    Engine::Ref<Engine::Text> fieldText;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> fieldDetailButton;
    Engine::Ref<Engine::Transform> deckRoot;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnDeckEditor, btnEquipChange, btnRecommendDeck;
    Engine::Ref<Engine::GridLayout> gridDropItems;
    EntryButton entrySingle, entryMulti;
    Engine::Ref<Engine::SceneObject> objQuestBonusInfo;  // a line of notes for both ways
    Engine::Ref<Engine::SceneObject> objMask;            // keeps touches away while the battle is being entered
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnStamp;
    Engine::Ref<Engine::SceneObject> objStoryTextHeader;
    std::vector<Engine::Ref<Engine::SceneObject>> objInvalidForStory;
    DERIVED_RECORD(View, Common::Dialog::View, txtStageName, txtQuestDesc, imgElement, btnMissionConditions,
                   imgMissionStatus, spriteMissionStatusOn, spriteMissionStatusOff, objBadgeEvent, fieldRoot, fieldText,
                   fieldDetailButton, deckRoot, btnDeckEditor, btnEquipChange, btnRecommendDeck, gridDropItems,
                   entrySingle, entryMulti, objQuestBonusInfo, objMask, btnStamp, objStoryTextHeader,
                   objInvalidForStory)

    // There is one at a time.
    static View* Create();
    static View* GetInstance() { return instance; }
    // For the deck editor, which lies over the sortie.
    static void SetCanvasEnalbed(bool isActive);

    using Common::Dialog::View::Setup;
    void Setup();
    void SetupEntry(const Model& entryModel);
    void SettingStoryOnlyMode();
    // `isPlay`: the selected deck may be used.
    void SetupEntryButton(const Model& entryModel, bool isPlay);
    void SetDeckView(std::function<void()> callback);
    void SetDropItems(const std::vector<std::shared_ptr<Common::QuestRewardData>>& rewards);
    void SetObjMultiLukBonusEnable(bool enable);
    // Gives the shown rewards the current `onClickRewardItem`.
    void SetRewardItemEvent();
    void SetActiveCharacterIcon(const Common::CardData* card, bool isActive);
    void SetActiveEquipBtn(bool isActive) { btnEquipChange->gameObject->SetActive(isActive); }
    void SetActiveMask(bool status) { objMask->SetActive(status); }
    // The map below the dialog costs time and shows nothing.
    void mapDisp(bool isDisp);
    void SetEnableSingleEntryButton(bool flag);

    // What the tutorial points at, and what it changes.
    Common::DeckView* GetDeckViewInstance() const { return deck_view; }
    Engine::Transform* GetTransformSingleEntry() const { return entrySingle.btnEntry->transform; }
    Engine::Transform* GetTransformDeckEditor() const { return btnDeckEditor->transform; }
    Engine::Transform* GetTransformRecommendDeck() const { return btnRecommendDeck->transform; }
    void SetBtnStampClickEvent(bool isOn);
    std::function<void()> OnClickQuestSingleTutorialEvent;

protected:
    void OnAnimetionEvent(int32_t param) override;

private:
    // A page of notes: each text with the line that shows it.
    using NotePage = std::vector<std::pair<std::string, Engine::SceneObject*>>;

    void SetupUIEvent();
    void SetupMission(const Common::QuestData& quest);
    void SetupAp(const std::shared_ptr<Common::QuestData>& quest);
    void SetupInfoText(const Common::QuestData& quest);
    std::vector<NotePage> NotesOf(const Common::QuestData& quest) const;
    void SetupBadge(const Common::QuestData& quest);
    void SetupNoContinue(const Common::QuestData& quest);
    Engine::Routine AnimeQuestDesc();

    static inline Engine::Ref<View> instance;
    Util::IDataRepository* repository = nullptr;
    std::vector<Engine::Ref<Common::DropItemPart>> dropItemPartList;
    Engine::Ref<Common::DeckView> deck_view;
    std::vector<NotePage> stack_quest_desc;
    Engine::RoutineHandle questDescRoutine_;
};

}  // namespace Ivra::Scenes::Map::Quest::Entry
