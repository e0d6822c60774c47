#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/MapElement.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "scenes/map/continent/ButtonParts.h"

namespace Ivra::Scenes::Map {

// What a stage's button shows, and which stage it stands for.
struct QuestStat {
    Common::QuestSquareStat squareState = Common::QuestSquareStat::INVALID;
    std::shared_ptr<Common::QuestSelect> select = std::make_shared<Common::QuestSelect>();
};

// The button of one stage on a painted road: closed, open or cleared, and in another form where a boss waits. Towers
// and adventures hang out a ribbon with their name while they run.
class BtnQuest : public Engine::Component {
public:
    using QuestSquareStat = Common::QuestSquareStat;

    Engine::Ref<Engine::Button> btn;
    std::vector<Engine::SpriteAsset> iconList;  // by state
    Engine::Ref<Engine::Image> iconImage;
    NumSprDisp NumDisp;
    ChapterInfo chapterInfo;
    Engine::TemplateAsset ribonObj;  // the event's ribbon; its text says the name
    Engine::TemplateOf<InfoPiece> infoPiece;
    Engine::OptionalRef<Engine::Transform> infoRootObj, effectRootObj;
    Engine::TemplateAsset OpenObject, eventBonusObj;
    RECORD(BtnQuest, btn, iconList, iconImage, NumDisp, chapterInfo, ribonObj, infoPiece, infoRootObj, effectRootObj,
           OpenObject, eventBonusObj)

    Engine::Vector2 eventImageBias;

    void initObj(bool isRibbon);
    // Works the state out and shows it.
    QuestSquareStat initStat(int32_t element, int32_t id, bool isCover);
    static QuestSquareStat calcSquareStat(bool isOpen, bool isClear, bool isBoss, bool isCover);
    // Outside the event's time its entry is closed.
    QuestSquareStat questTsCheck(QuestSquareStat state) const;
    // Some entries of events wait for the player's progress.
    bool tutorialOpenCheck() const;
    static bool isStageClose(int32_t id);
    void stateCheck(QuestSquareStat state);

    void openButton(bool isStartEffect);
    void clearButton();
    bool isButtonOpen();
    void StartOpenEffect();
    void CloseOpenEffect();

    QuestSquareStat getStat() const { return questStat.squareState; }
    int32_t getStageID() const { return stageID; }
    std::shared_ptr<Common::StageData> getStageData() const;
    int32_t squareID() const { return squareID_; }
    void SetSquareID(int32_t number);
    void SetButtonEnable(bool status) { btn->SetInteractable(status); }
    void addEvent(std::function<void()> call) { btn->onClick.Add(std::move(call)); }

    void ChangeZoomPoint(bool isZoomOut) { InfoDispOn(!isZoomOut); }
    void InfoDispOn(bool isDisp) {
        if (infomationBalloon) infomationBalloon->isDisp(isDisp);
    }
    void setChapterInfo();
    void setInfoPiece(const std::vector<std::string>& imgList);
    static std::vector<std::string> checkInfoValue(const std::vector<std::string>& imgList);
    void loadEventText(const std::vector<BalloonInfo>* info);
    static std::string getBossName(const std::string& name);
    static Engine::Routine LoadIconAB(Engine::Ref<Engine::Image> image, std::string path);

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    // A tower or an adventure that is entered from here.
    struct Event {
        std::string name;
        int32_t cardId = 0;
        int64_t start = -1, end = -1;
    };

    void ReadFlags();
    Event FindEvent();
    void ShowEvent(const Event& event, QuestSquareStat& state, bool isCover);
    void ShowRibbon(const std::string& name);
    bool IsBonusTime() const;

    int32_t stageID = -1, mapID = -1;
    int32_t squareID_ = 0;
    int64_t event_start_ts = -1, event_end_ts = -1;
    QuestStat questStat;
    bool isOpen = false, isForceOpen = false, isBoss = false, isClear = false;
    bool isRibbonDisp = true;
    bool isEventMake = false;  // the event is known and stays as it is
    Engine::Ref<Engine::SceneObject> RibonObj, AreaOpenObj, adventureMssObj;
    Engine::Ref<InfoPiece> infomationBalloon;
    std::unique_ptr<expEvBalloon> balloonText;
    std::vector<BalloonInfo> adventureInfo;
    int64_t adventureStartTs = 0, adventureEndTs = 0;
};

}  // namespace Ivra::Scenes::Map
