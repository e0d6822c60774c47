#pragma once

#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::EventPortal {
struct PortalDetail;
}

// The scene "Home.EventPortalList": the events that run now, in the server's order. Each opens its portal.
namespace Ivra::Scenes::Home::EventPortalList {

namespace Dialog = Common::Dialog;
using PortalPtr = std::shared_ptr<Http::EventPortal::PortalDetail>;

struct Argument : Engine::Boxed {
    explicit Argument(std::vector<PortalPtr> eventPortals) : eventPortals(std::move(eventPortals)) {}
    std::vector<PortalPtr> eventPortals;
};

class Model : public Dialog::Model {
public:
    std::vector<PortalPtr> EventPortals;
};

// One event.
class EventPortalCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> banner;
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Text> endTimeText, title;
    Engine::Ref<Engine::SceneObject> endTimeObj, newObj, recommendObj;
    RECORD(EventPortalCellView, banner, button, endTimeText, title, endTimeObj, newObj, recommendObj)

    void SetUp(const Http::EventPortal::PortalDetail& portal);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> portalListRoot;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn, helpButton;
    Engine::Ref<Engine::SceneObject> noItemRoot;
    Engine::TemplateOf<EventPortalCellView> eventPortalCellViewPrefab;
    DERIVED_RECORD(View, Dialog::View, portalListRoot, closeBtn, helpButton, noItemRoot, eventPortalCellViewPrefab)

    using Dialog::View::Setup;
    void Setup(const std::vector<PortalPtr>& portals);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Home::EventPortalList
