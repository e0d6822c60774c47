#pragma once

#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"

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
// long it runs, and where else to go.
namespace Ivra::Scenes::Home::EventPortal {

namespace Dialog = Common::Dialog;
using PortalPtr = std::shared_ptr<Http::EventPortal::PortalDetail>;
using SelectPtr = std::shared_ptr<Common::QuestSelect>;

struct Argument : Engine::Boxed {
    explicit Argument(PortalPtr PortalDetail) : PortalDetail(std::move(PortalDetail)) {}
    PortalPtr PortalDetail;
};

class Model : public Dialog::Model {
public:
    PortalPtr portal;

    // What its quest buttons stand for: its events, or the quests of its only one.
    std::vector<SelectPtr> AllQuestSelects() const;
    std::string EndTimeText() const;
    // A quest of any of its events; nullptr when it has no such quest.
    std::shared_ptr<Http::Quest::QuestInfo> FindQuest(int32_t questId) const;
    // The player is too young in rank for these.
    static bool CanPlayAmuletQuest();
};

class View : public Dialog::View {
public:
    using Button = Engine::Ref<IVKT::Scene::UI::ButtonCommon>;

    Engine::Ref<Engine::Text> textTime;
    Engine::Ref<Engine::Image> imageBanner;
    Engine::Ref<Engine::Transform> relationItems, quests, relationBanners, subMenu;
    Button howToPlayButton, buttonExchange, buttonPanel, buttonMission, buttonTrial, buttonEventResult, closeBtn;
    Engine::Ref<Engine::Text> lockText;
    Engine::TemplateAsset bannerPrefab;  // a picture with a button
    DERIVED_RECORD(View, Dialog::View, textTime, imageBanner, relationItems, quests, relationBanners, subMenu,
                   howToPlayButton, buttonExchange, buttonPanel, buttonMission, buttonTrial, buttonEventResult,
                   closeBtn, lockText, bannerPrefab)

    using Dialog::View::Setup;
    void Setup(const Model& model);
    // They change while the player is in a shop.
    void ShowRelationalItems(const Model& model);

private:
    void BindEntrances(const Model& model);
    void ShowQuests(const Model& model);
    void ShowBanners(const Model& model);
    void ShowFortune(const Model& model);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Home::EventPortal
