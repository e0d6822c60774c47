#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/common/dialog_error/Model.h"

namespace Ivra::Scenes::Common::DialogError {

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnEnd() override;
    void OnOverrideDestroy() override;
    void OnClosed(int32_t index) override;

private:
    static Engine::Routine GoBack(Engine::Ref<Control> self, Dialog::Closed closed, int32_t index);

    bool isClosed_ = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::DialogError
