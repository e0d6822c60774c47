#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"

// Which game server this client talks to. The views only tell their owner what was chosen; see ServerChoice.h.
namespace Ivra::Scenes::DebugServerSelect {

// One of the numbered test servers.
class ItemView : public Engine::Component {
public:
    std::function<void()> onClick;
    Engine::Ref<Engine::Button> btn;
    Engine::Ref<Engine::Text> txt;
    RECORD(ItemView, btn, txt)

    static ItemView* Create(const std::string& name, Engine::Transform* parent);
    void Setup(const std::string& name);
};

class View : public Engine::Component {
public:
    static constexpr int32_t STG_TEST_NUM = 14;

    static inline Engine::Ref<View> instance;

    std::function<void(int32_t number)> onSelectServer;  // from 1 on
    std::function<void()> onClickFree, onClickLocal, onClickServiceList;

    Engine::Ref<Engine::Transform> trsContentRoot;
    Engine::Ref<Engine::Button> btnFree;
    Engine::Ref<Engine::InputField> inpFree;
    Engine::Ref<Engine::Text> buildTimeText, buildVersionText, buildBranchText, buildRevisionText;
    Engine::Ref<Engine::Button> localServerItem, serviceListButton;
    Engine::Ref<Engine::Transform> StretchPanel;
    RECORD(View, trsContentRoot, btnFree, inpFree, buildTimeText, buildVersionText, buildBranchText, buildRevisionText,
           localServerItem, serviceListButton, StretchPanel)

    static View* Create(const std::string& sceneId);
    void Setup();

    const std::string& Url() const { return inpFree->GetText(); }
    void SetUrl(const std::string& url) { inpFree->SetText(url); }
};

}  // namespace Ivra::Scenes::DebugServerSelect
