#include "devtools/servers/DebugServerSelect.h"

#include "data/context/Context.h"
#include "data/util/BuildTime.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::DebugServerSelect {

namespace {

// Calls what stands there by the time of the tap.
template <class Function>
auto Calling(const Function& callback) {
    return [&callback] {
        if (const auto call = callback) call();
    };
}

}  // namespace

ItemView* ItemView::Create(const std::string& name, Engine::Transform* parent) {
    auto* item = ZLKIT::GUI::Manager::Create<ItemView>("Prefabs/DebugServerSelect/debug_server_select_item", parent);
    if (item) item->Setup(name);
    return item;
}

void ItemView::Setup(const std::string& name) {
    txt->SetText(name);
    btn->onClick.AddListener(this, Calling(onClick));
}

View* View::Create(const std::string& sceneId) {
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/DebugServerSelect/debug_server_select_ui", nullptr, sceneId);
    if (instance) instance->Setup();
    return instance;
}

void View::Setup() {
    Util::Context::ApplySafeArea(StretchPanel);
    for (int32_t number = 1; number <= STG_TEST_NUM; ++number) {
        ItemView* const item = ItemView::Create(Engine::Format("テスト{0}", {number}), trsContentRoot);
        if (!item) continue;
        item->onClick = [this, number] {
            if (const auto callback = onSelectServer) callback(number);
        };
    }
    btnFree->onClick.AddListener(this, Calling(onClickFree));
    localServerItem->onClick.AddListener(this, Calling(onClickLocal));
    serviceListButton->onClick.AddListener(this, Calling(onClickServiceList));
    buildTimeText->SetText(BuildTime::BUILD_TIME);
    buildVersionText->SetText(BuildTime::BUILD_VERSION);
    buildBranchText->SetText(BuildTime::BUILD_BRANCH);
    buildRevisionText->SetText(BuildTime::BUILD_REVISION);
}

}  // namespace Ivra::Scenes::DebugServerSelect

REGISTER_COMPONENT(Ivra::Scenes::DebugServerSelect::ItemView)
REGISTER_COMPONENT(Ivra::Scenes::DebugServerSelect::View)
