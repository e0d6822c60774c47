#include "devtools/screens/DebugItemEditView.h"

#include <utility>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Parse.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Debug::Item {

void Connect::SendDbgItem(int32_t item_id, int32_t num, Callback callback, bool retry) {
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
        callback(answer);
    };
    IVKT::Common::Connect::Request(Http::Dbg::DbgItemEditRequest::Create(item_id, num), answered, retry);
}

DebugItemEditView* DebugItemEditView::Create() {
    if (!instance) {
        instance = ZLKIT::GUI::Manager::Create<DebugItemEditView>("Prefabs/DebugItemEdit/DbgItemEdit", nullptr, "Map");
        if (instance) instance->Setup();
    }
    return instance;
}

void DebugItemEditView::Setup() {
    sendBtn->onClick.Clear();
    sendBtn->onClick.AddListener(this, [this] { OnClickAddCP(); });
    if (closeBtn) closeBtn->onClick.AddListener(this, [this] { Engine::SceneObject::Destroy(gameObject); });
}

void DebugItemEditView::OnClickAddCP() {
    const auto number = Engine::ParseNumber<int32_t>(numText->GetText());
    if (!number) return;
    Connect::SendDbgItem(
        kCurrency, *number,
        [](const auto& answer) {
            if (answer) Util::Context::data().requestInformation.insert(Util::IDataRepository::REQUEST::GACHA_REQUEST);
        },
        false);
}

}  // namespace Ivra::Scenes::Debug::Item

REGISTER_COMPONENT(Ivra::Scenes::Debug::Item::DebugItemEditView)
