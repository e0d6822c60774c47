#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "api/dbg/Dbg.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "scenes/common/connect/ConnectBase.h"

namespace Ivra::Scenes::Debug::Item {

// Only a server that was started for developers answers (orikotoba-server --developers).
class Connect : public IVKT::Scene::ConnectBase {
public:
    using Callback = std::function<void(const std::shared_ptr<Http::Dbg::DbgItemEditResponse>& answer)>;

    static void SendDbgItem(int32_t item_id, int32_t num, Callback callback, bool retry);
};

// Gives the player as much of the paid currency as he types.
class DebugItemEditView : public Engine::Component {
public:
    static constexpr int32_t kCurrency = 1;  // as this call names it

    Engine::Ref<Engine::Button> sendBtn;
    Engine::Ref<Engine::InputField> numText;
    Engine::OptionalRef<Engine::Button> closeBtn;
    RECORD(DebugItemEditView, sendBtn, numText, closeBtn)

    static DebugItemEditView* Create();
    void Setup();

private:
    void OnClickAddCP();

    static inline Engine::Ref<DebugItemEditView> instance;
};

}  // namespace Ivra::Scenes::Debug::Item
