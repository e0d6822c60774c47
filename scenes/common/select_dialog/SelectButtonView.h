#pragma once

#include <functional>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace Ivra::Scenes::Common::SelectDialog {

enum class SelectType : int32_t { Text, Image };

// One of the choices, shown as a text or as a picture.
class SelectButtonView : public Engine::Component {
public:
    std::string select_data;
    std::function<void(const std::string& item, bool isOn)> onValueChanged;

    Engine::Ref<Engine::SceneObject> objRoot;
    Engine::Ref<Engine::Toggle> toggle;
    Engine::Ref<Engine::SceneObject> objTxtRoot;
    Engine::Ref<Engine::Text> txt;
    Engine::Ref<Engine::Image> img;
    RECORD(SelectButtonView, objRoot, toggle, objTxtRoot, txt, img)

    void Setup(const std::string& item, SelectType type, bool default_status);
    void ShowCaption(const std::string& caption);  // beside the picture
};

}  // namespace Ivra::Scenes::Common::SelectDialog
