#pragma once

#include "api/master/Banner.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/hub/events/RoutineEvent.h"

namespace Ivra::Http::Gacha {
struct PickUp;
}

// The scene "Map.HomeBannerDialog": what is going on, as pictures that lead to their pages. The first arrival of each
// run opens it.
namespace Ivra::Scenes::Map {

namespace HomeBannerDialog {

namespace Dialog = Common::Dialog;
using BannerPtr = std::shared_ptr<const Http::BannerBase>;

class Model : public Dialog::Model {
public:
    // The announcements, and all banners of the time, the most important first.
    static std::vector<BannerPtr> BannersOf(int64_t now);
};

class BannerCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtTitle;
    Engine::Ref<Engine::Button> buttonBanner;
    Engine::Ref<Engine::Image> bannerImage;
    RECORD(BannerCellView, txtTitle, buttonBanner, bannerImage)

    static BannerCellView* Create(const Http::BannerBase& banner, Engine::Transform* parent);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> contentBanner_;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> cancelBtn;
    DERIVED_RECORD(View, Dialog::View, contentBanner_, cancelBtn)

    using Dialog::View::Setup;
    void Setup();
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnOverrideDestroy() override;
};

class Scene : public Dialog::Scene {};

}  // namespace HomeBannerDialog

namespace InfoDialog {

class EventInfoDialog : public Connection::RoutineEvent {
protected:
    Engine::Routine Run() override;
};

}  // namespace InfoDialog

// A single thing that a lottery features.
class PickUpBanner : public Engine::Component {
public:
    Engine::Ref<Engine::Image> ImageBanner;
    RECORD(PickUpBanner, ImageBanner)

    static PickUpBanner* Create(const Http::Gacha::PickUp& pickUp, Engine::Transform* parent);
    void Refresh(const Http::Gacha::PickUp& pickUp);
};

}  // namespace Ivra::Scenes::Map
