#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::DebugServerSelect {

// A game server that runs somewhere, as the developers' list names it.
struct ServiceItem {
    std::string id, name, stage, asset_tag, description, endpoint, server_branch, master_branch, created_by;
    int32_t priority{};
    RECORD(ServiceItem, id, name, stage, asset_tag, description, endpoint, server_branch, master_branch, created_by,
           priority)
};
struct ServiceList {
    std::vector<ServiceItem> data;
    RECORD(ServiceList, data)
};

class ServiceItemView : public Engine::Component {
public:
    using OnClick = std::function<void(const std::string& address)>;

    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Text> nameText, priorityText, descriptionText, serverBranchText, masterBranchText,
        createdByText;
    RECORD(ServiceItemView, button, nameText, priorityText, descriptionText, serverBranchText, masterBranchText,
           createdByText)

    static ServiceItemView* Create(const ServiceItem& item, Engine::Transform* parent, OnClick onClick);
};

// The servers that run at present, those that matter most first. Where the list comes from is a setting of the
// developer's own (see Places.h).
class ServiceListView : public Engine::Component {
public:
    static inline Engine::Ref<ServiceListView> instance;

    ServiceItemView::OnClick onClickItem;
    Engine::Ref<Engine::Button> backButton;
    Engine::Ref<Engine::Transform> content;
    Engine::Ref<Engine::SceneObject> nowLoading;
    RECORD(ServiceListView, backButton, content, nowLoading)

    static ServiceListView* Create(const std::string& sceneId, ServiceItemView::OnClick onClickItem);
    void LoadServiceList();
    void DestroySelf();

protected:
    void OnFrame() override;

private:
    Engine::Routine Load();
    void Show(ServiceList list);
};

}  // namespace Ivra::Scenes::DebugServerSelect
