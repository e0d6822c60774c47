#pragma once

#include <memory>
#include <vector>

#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/shell/Badge.h"
#include "widgets/PageMarks.h"
#include "widgets/ScrollFixed.h"

namespace Ivra::Http {
struct BannerBase;
namespace EventPortal {
struct PortalDetail;
}
namespace Quest {
struct QuestInfo;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
struct QuestSelect;
}
namespace Ivra::Scenes::Map::Quest::Select {
class QuestBtnView;
}

// The scene "Home.EventPortal": all that belongs to an event on one page: its quests, missions, shops and trials, how
// long it runs, and where else to go. After a battle that began here, the home screen opens it again.
namespace Ivra::Scenes::Home::EventPortal {

namespace Dialog = Common::Dialog;
using PortalPtr = std::shared_ptr<Http::EventPortal::PortalDetail>;
using SelectPtr = std::shared_ptr<Common::QuestSelect>;
using BannerPtr = std::shared_ptr<const Http::BannerBase>;

struct Argument : Engine::Boxed {
    explicit Argument(PortalPtr PortalDetail) : PortalDetail(std::move(PortalDetail)) {}
    PortalPtr PortalDetail;
};

class Model : public Dialog::Model {
public:
    PortalPtr PortalDetailBase;

    // What its quest buttons stand for: its events, or the quests of its only one.
    const std::vector<SelectPtr>& AllQuestSelects();
    std::vector<SelectPtr> AmuletQuests();
    std::vector<SelectPtr> SuddenQuests();      // all others
    static constexpr int32_t kAmuletRank = 60;  // from which on he may play for amulets
    static bool CanPlayAmuletQuest();
    std::vector<BannerPtr> BannerBases() const;
    bool HasNoticeEventPanel() const;

    // Two quests tell a fortune, which whoever has cleared them may read again. nullptr when they aren't here.
    std::shared_ptr<Http::Quest::QuestInfo> WaterDevineQuest() const;
    std::shared_ptr<Http::Quest::QuestInfo> GetFortunetellingQuest() const;
    SelectPtr WaterDevineQuestSelect();

private:
    std::shared_ptr<Http::Quest::QuestInfo> FindQuest(int32_t questId) const;

    std::vector<SelectPtr> allQuestCache;
};

// A picture that leads to something related.
class EventPortalBannerView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> image;
    Engine::Ref<Engine::Button> button;
    RECORD(EventPortalBannerView, image, button)

    void Setup(BannerPtr banner);
    const BannerPtr& Banner() const { return bannerBase; }

private:
    BannerPtr bannerBase;
};

class View : public Dialog::View {
public:
    using Button = Engine::Ref<IVKT::Scene::UI::ButtonCommon>;

    // Pictures side by side, which come round again.
    struct RelationBanner {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Common::ScrollFixed> scrollFixed;
        Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
        Engine::Ref<Engine::Button> leftArrow, rightArrow;
        Engine::Ref<Common::PageDotControl> pageDotControl;
        RECORD(RelationBanner, root, scrollFixed, reuseScroll, leftArrow, rightArrow, pageDotControl)
    };

    Engine::Ref<Engine::SceneObject> limitTimeRoot;
    Engine::Ref<Engine::Text> textTime;
    Engine::Ref<Engine::Image> imageBanner;
    Engine::Ref<Engine::Button> bannerButton;
    Engine::Ref<Engine::Transform> relationItemObj;
    Engine::Ref<Engine::SceneObject> rootSubMenu;
    Button howToPlayButton, buttonExchange, buttonPanel, buttonMission, closeBtn;
    Engine::Ref<Engine::Image> imagePanel;
    Map::Badge noticePanel, noticeMission;
    Engine::Ref<Engine::SceneObject> rootEventResult;
    Engine::Ref<Engine::Button> buttonWaterDivinationResult, buttonEventResult;
    Engine::Ref<Engine::SceneObject> trialRoot;
    Engine::Ref<Engine::Button> buttonTrial;
    Engine::Ref<Engine::Image> imageTrial;
    Engine::Ref<Engine::SceneObject> suddenTitle, amuletTitle;
    Engine::Ref<Engine::Transform> suddenQuests, amuletQuests;
    Engine::Ref<Engine::Text> lockText;
    RelationBanner relationBanner;
    Engine::TemplateOf<EventPortalBannerView> bannerPrefab;
    DERIVED_RECORD(View, Dialog::View, limitTimeRoot, textTime, imageBanner, bannerButton, relationItemObj, rootSubMenu,
                   howToPlayButton, buttonExchange, buttonPanel, buttonMission, closeBtn, imagePanel, noticePanel,
                   noticeMission, rootEventResult, buttonWaterDivinationResult, buttonEventResult, trialRoot,
                   buttonTrial, imageTrial, suddenTitle, amuletTitle, suddenQuests, amuletQuests, lockText,
                   relationBanner, bannerPrefab)

    std::function<void(const Http::BannerBase& banner)> onClickRelationBanner;
    std::function<void(const SelectPtr& quest)> onClickQuestBtnView;

    void SetupContents(Model& model);
    // These change while the player is elsewhere.
    void ShowRelationalItems(const Model& model);
    void UpdateHomeworkNotice();

private:
    void ShowEventTime(int64_t end_ts);
    void ShowSubMenu(const Model& model);
    void ShowEventResultButtons(const Model& model);
    void ShowTrialButton(const Http::EventPortal::PortalDetail& portal);
    void ShowSuddenQuestButtons(Model& model);
    void ShowAmuletQuestButtons(Model& model);
    Map::Quest::Select::QuestBtnView* CreateQuestButton(const SelectPtr& quest, Engine::Transform* root);
    void ShowUnderBanner(const Model& model);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
    void StartControl() override;

private:
    void OnClickHowToPlay();
    void OnClickExchange();
    void OnClickPanel();
    void OnClickMission();
    void OnClickTrial();
    void OnClickWaterDivinationResult();
    void OnClickEventResult();
    static void OnClickRelationBanner(const Http::BannerBase& banner);
    static void OnClickQuest(const SelectPtr& quest);

    const Http::EventPortal::PortalDetail& Portal() const { return *Own<Model>().PortalDetailBase; }
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Home::EventPortal
