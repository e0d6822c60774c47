#include "devtools/servers/ServiceListView.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "devtools/Places.h"
#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/http/Transfer.h"
#include "framework/net/json/Data.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::DebugServerSelect {

ServiceItemView* ServiceItemView::Create(const ServiceItem& item, Engine::Transform* parent, OnClick onClick) {
    auto* const view = ZLKIT::GUI::Manager::Create<ServiceItemView>("Prefabs/DebugServerSelect/service_item", parent);
    if (!view) return nullptr;
    view->nameText->SetText(item.name);
    view->priorityText->SetText(std::to_string(item.priority));
    view->descriptionText->SetText(item.description);
    view->serverBranchText->SetText(item.server_branch);
    view->masterBranchText->SetText(item.master_branch);
    view->createdByText->SetText(item.created_by);
    view->button->onClick.AddListener(view, [address = item.endpoint + "/socialsv/", onClick = std::move(onClick)] {
        Engine::Log::Info("click");
        if (onClick) onClick(address);
    });
    return view;
}

ServiceListView* ServiceListView::Create(const std::string& sceneId, ServiceItemView::OnClick onClickItem) {
    instance = ZLKIT::GUI::Manager::Create<ServiceListView>("Prefabs/DebugServerSelect/service_list", nullptr, sceneId);
    if (!instance) return nullptr;
    instance->onClickItem = std::move(onClickItem);
    instance->backButton->onClick.AddListener(instance, [view = instance.Get()] { view->DestroySelf(); });
    instance->LoadServiceList();
    return instance;
}

void ServiceListView::DestroySelf() {
    instance = nullptr;
    Engine::SceneObject::Destroy(gameObject);
}

void ServiceListView::OnFrame() {
    nowLoading->transform->SetLocalAngles(nowLoading->transform->LocalAngles() + Engine::Vector3{0, 0, 1});
}

void ServiceListView::LoadServiceList() {
    StopAllRoutines();
    StartRoutine(Load());
}

Engine::Routine ServiceListView::Load() {
    const Places places = Places::Read();
    ZLKIT::Http::Transfer::Order order{.url = places.API_URL};
    if (!places.AUTH_HEADER_KEY.empty()) order.headers = {places.AUTH_HEADER_KEY + ": " + places.AUTH_HEADER_VALUE};
    const auto transfer = std::make_unique<ZLKIT::Http::Transfer>(std::move(order));
    while (!transfer->IsDone()) co_await Engine::NextFrame{};
    if (!transfer->Error().empty()) {
        Engine::Log::Error("The list of servers: " + transfer->Error());
        co_return;
    }
    Engine::Log::Info("GET service list\n" + transfer->Body());
    try {
        Show(ZLKIT::Common::Json::Data::ToObject<ServiceList>(transfer->Body()).value_or(ServiceList()));
    } catch (const std::exception& error) {
        Engine::Log::Exception(error);
    }
}

void ServiceListView::Show(ServiceList list) {
    for (const Engine::Transform* old : content->Children()) Engine::SceneObject::Destroy(old->gameObject);
    std::ranges::stable_sort(list.data, {}, &ServiceItem::priority);
    for (const ServiceItem& item : list.data) ServiceItemView::Create(item, content, onClickItem);
    nowLoading->SetActive(false);
}

}  // namespace Ivra::Scenes::DebugServerSelect

REGISTER_COMPONENT(Ivra::Scenes::DebugServerSelect::ServiceItemView)
REGISTER_COMPONENT(Ivra::Scenes::DebugServerSelect::ServiceListView)
