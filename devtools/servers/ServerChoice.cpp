#include "devtools/servers/ServerChoice.h"

#include <string>

#include "devtools/Places.h"
#include "devtools/servers/DebugServerSelect.h"
#include "devtools/servers/ServiceListView.h"
#include "engine/base/Format.h"
#include "engine/ui/Canvas.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/http/Manager.h"
#include "scenes/common/CommonServices.h"

namespace Ivra::Scenes::DebugServerSelect {

namespace {

constexpr const char *kGroup = "DebugServerSelect", *kLocalServer = "https://localhost:8443/game/";

void Choose(const std::string& address) {
    if (address.empty()) return;
    if (ServiceListView::instance) ServiceListView::instance->DestroySelf();
    if (View::instance) Engine::SceneObject::Destroy(View::instance->gameObject);
    ZLKIT::Http::Manager::SetServerRoot("root", address);
    Common::CommonServices::current.closeMenus();
    ZLKIT::Scene::Manager::ClearStack();
    ZLKIT::Scene::Manager::ChangeSceneNoReturn("Boot");
}

}  // namespace

void OpenServerChoice() {
    if (View::instance) return Engine::SceneObject::Destroy(View::instance->gameObject);
    View* const view = View::Create(kGroup);
    if (!view) return;
    Engine::Canvas::ForceUpdate();  // a field shows as much of its text as there is room for
    view->SetUrl(ZLKIT::Http::Manager::ServerRoot().at("root"));
    view->onSelectServer = [](int32_t number) {
        const std::string format = Places::Read().STG_TEST_URL_FORMAT;
        if (!format.empty()) Choose(Engine::Format(format, {number}));
    };
    view->onClickFree = [view] { Choose(view->Url()); };
    view->onClickLocal = [] { Choose(kLocalServer); };
    view->onClickServiceList = [] {
        if (!ServiceListView::instance) ServiceListView::Create(kGroup, &Choose);
    };
}

}  // namespace Ivra::Scenes::DebugServerSelect
