#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/QuestData.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Map::Quest::Select {

// The card that a trial is about.
struct TrialBossInfo {
    Engine::Ref<Engine::SceneObject> objStat;             // what the others lie in
    std::vector<Engine::Ref<Engine::Image>> rarityImage;  // by rarity, from 1 on
    Engine::Ref<Engine::Image> raceImage, elementImage, imageKana;
    Engine::Ref<Engine::Text> txtKana, txtName;
    RECORD(TrialBossInfo, objStat, rarityImage, raceImage, elementImage, imageKana, txtKana, txtName)

    void setCharaDara(const std::shared_ptr<Common::CardData>& card) const;
    void SetRarity(int32_t rarity) const;
    // Trials name the last form of their card; this is its first. nullptr when there is no such card.
    static std::shared_ptr<Common::CardData> CardOf(const Http::Event::EventBase& event);
};

// The button's face for a quest.
struct normalQuest {
    Engine::Ref<Engine::Image> bgRed, bgGreen, bgBrown;  // leads past others; open; cleared
    Engine::Ref<Engine::SceneObject> panel;
    Engine::Ref<Engine::Image> badgeImg;
    std::vector<Engine::Ref<Engine::SceneObject>> starObj;
    Engine::Ref<Engine::SceneObject> starRoot;
    Engine::Ref<Engine::Text> txtQuest;
    Engine::Ref<Engine::Image> imgIconCostStamina;
    RECORD(normalQuest, bgRed, bgGreen, bgBrown, panel, badgeImg, starObj, starRoot, txtQuest, imgIconCostStamina)

    void setStars(const std::vector<bool>& flags) const;
};

// That for a trial, which has quests of its own.
struct eventQuest {
    Engine::Ref<Engine::SceneObject> panel;
    TrialBossInfo trialBossInfo;
    Engine::Ref<Engine::Image> bannerImage;
    Engine::Ref<Engine::Text> txtRemain;
    Engine::Ref<Engine::SceneObject> timeCountObj, remainCountObj;  // until it ends, and how often today
    Engine::Ref<Engine::Text> txtRemainCount;
    RECORD(eventQuest, panel, trialBossInfo, bannerImage, txtRemain, timeCountObj, remainCountObj, txtRemainCount)
};

// Lies over both.
struct questLock {
    Engine::Ref<Engine::SceneObject> panel;
    Engine::Ref<Engine::Button> btnQuestion;
    Engine::Ref<Engine::Text> txtCondition;
    Engine::Ref<Engine::Button> btnMask;
    Engine::Ref<Engine::SceneObject> panelCondition;
    RECORD(questLock, panel, btnQuestion, txtCondition, btnMask, panelCondition)
};

// The button of all lists of quests. It stands for a quest or, without one, for a trial, and shows by itself whether
// the player can enter. What a tap leads to is its creator's business:
//
//   auto* button = QuestBtnView::Create(content);
//   button->questSelect->SetQuestData(quest);
//   button->Setup();
//   button->onClick = [](QuestBtnView& touched) { ... };
class QuestBtnView : public Engine::Component {
public:
    std::function<void(QuestBtnView&)> onClick;
    std::shared_ptr<Common::QuestSelect> questSelect = std::make_shared<Common::QuestSelect>();

    bool IsMapStageList = false;    // marks what isn't cleared as new
    float heightWithoutRemark = 0;  // of a quest that has nothing to say in its last line
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::SceneObject> isClearObj, isNewObj;
    Engine::Ref<Engine::SceneObject> conditionObj;
    Engine::Ref<Engine::Text> txtCondition;
    Engine::Ref<Engine::Text> txtCostStamina;  // "{0}" in its own text is the cost
    normalQuest normalPanel;
    eventQuest eventPanel;
    questLock questLockPanel;
    Engine::Ref<Engine::SceneObject> hintObj;       // the lock asks for cards
    Engine::Ref<Engine::SceneObject> eventLockObj;  // the event hasn't begun, or is used up for today
    Engine::Ref<Engine::Text> txtLockEventStart;
    RECORD(QuestBtnView, IsMapStageList, heightWithoutRemark, button, isClearObj, isNewObj, conditionObj, txtCondition,
           txtCostStamina, normalPanel, eventPanel, questLockPanel, hintObj, eventLockObj, txtLockEventStart)

    static QuestBtnView* Create(Engine::Transform* root);
    virtual void Setup();
    // For an event that hasn't begun; without a start (0) the button works.
    void SetEventMask(bool active, bool buttonActive, int64_t startTime);
    bool IsDailyLimitedZeroQuest() const;

protected:
    void OnCreate() override;

private:
    void OnClick();
    void SetupQuest(const Common::QuestData& quest);
    void SetupTrial(const Http::Event::EventInfo& trial);
    void SetupStars(const Common::QuestData& quest);
    void SetupLock(const Common::QuestData& quest);
    void SetNormalQuestGrayOut(bool visible);
    void SetUpQuestPanelGrayOut();
    void SetEventPanelInfoVisible(bool visible);

    std::string costText_;  // as the template has it
    bool isButtonActive = true;
};

}  // namespace Ivra::Scenes::Map::Quest::Select
