#pragma once

#include <functional>
#include <memory>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Http {
struct BannerBase;
namespace Event {
struct Display;
}
}  // namespace Ivra::Http
namespace Ivra::Scenes::Common {
struct AdventureBaseData;
struct CollectWordData;
struct EventData;
struct TowerBaseData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Map::EventListDialog {

// An event that runs now: a picture that explains it, and a button that leads there. Between them stands how far the
// player has come in it.
class EventCellView : public Engine::Component {
public:
    enum class EventType : int32_t { None, Adventure, CollectWord, Tower, Trial, WebView };

    struct EventCell {
        Engine::Ref<Engine::SceneObject> panel;
        Engine::Ref<Engine::Text> txtDetail, txtLimit, txtButton;
        Engine::Ref<Engine::SceneObject> limit;  // goes when there is none
        Engine::Ref<Engine::Button> button, buttonBanner;
        Engine::Ref<Engine::Image> bannerImage;
        Engine::Ref<Engine::SceneObject> panelTower;
        Engine::Ref<Engine::Text> txtTower;
        Engine::Ref<Engine::SceneObject> panelEvent, panelEventRank;
        Engine::Ref<Engine::Text> txtChara, txtLuck, txtEventRank;
        Engine::Ref<Engine::SceneObject> panelCollectWord, panelCollectWordRank;
        Engine::Ref<Engine::Text> txtRush, txtRushRank;
        RECORD(EventCell, panel, txtDetail, txtLimit, txtButton, limit, button, buttonBanner, bannerImage, panelTower,
               txtTower, panelEvent, panelEventRank, txtChara, txtLuck, txtEventRank, panelCollectWord,
               panelCollectWordRank, txtRush, txtRushRank)
    };
    EventCell eventPanel;
    RECORD(EventCellView, eventPanel)

    std::function<void(const std::shared_ptr<Common::EventData>&)> onClickTrial;  // of an event with a stage of its own
    std::function<void()> onClickTower;                                           // the list is to make way

    static EventCellView* Create(std::shared_ptr<Http::Event::Display> display, Engine::Transform* root);

private:
    using Banner = std::shared_ptr<const Http::BannerBase>;

    void Setup();
    EventType GetupEventType(int32_t id, const std::string& url);
    void SetupEvent();
    void SetupCollectWord();
    void SetupTower();
    void BindButtons(EventType type, const Banner& picture, const Banner& below);
    void OnClickBannerTower() const;
    void OnClickTrial() const;

    std::shared_ptr<Http::Event::Display> disply;
    std::shared_ptr<Common::AdventureBaseData> adventureBaseData;
    std::shared_ptr<Common::CollectWordData> collectWordData;
    std::shared_ptr<Common::TowerBaseData> towerBaseData;
    std::shared_ptr<Common::EventData> eventData;
};

}  // namespace Ivra::Scenes::Map::EventListDialog
