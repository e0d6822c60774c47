#pragma once

#include <vector>

#include "engine/draw/Camera.h"
#include "framework/core/state/Singleton.h"
#include "framework/ui/text/TextManager.h"

namespace ZLKIT::GUI {

// Starts the UI factory and the text manager. Its object becomes the root of all views.
class Initializer : public Common::Singleton<Initializer> {
public:
    Engine::Ref<Engine::Camera> cam;  // draws the views
    std::vector<Icon> iconArray;
    std::vector<TextManager::Color> colorArray;
    RECORD(Initializer, cam, iconArray, colorArray)

protected:
    void OnSingletonAwake() override;
};

}  // namespace ZLKIT::GUI
