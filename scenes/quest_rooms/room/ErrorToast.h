#pragma once

#include <string>

#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

// A short message over the room that comes and goes by itself, and keeps no finger away.
class ErrorToast : public Engine::Component {
public:
    Engine::Ref<Engine::CanvasGroup> _canvasGroup;
    Engine::Ref<Engine::Text> _errorMessageText;
    RECORD(ErrorToast, _canvasGroup, _errorMessageText)

    // In place of the last one, if that is still there.
    void Show(const std::string& message);

protected:
    void OnFrame() override;

private:
    static constexpr float FADE_TIME = 0.3f, WAIT_TIME = 3;

    double shownAt_ = 0;
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
