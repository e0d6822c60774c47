#pragma once

#include <functional>

#include "engine/ui/Image.h"
#include "framework/ui/widgets/LongPressEvent.h"
#include "scenes/stamps/editor/StampDeckData.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

// A stamp in a deck or in the collection. A tap chooses it, a long press lets it be heard.
class StampIconView : public Engine::Component, public Engine::PointerDownHandler {
public:
    Engine::Ref<IVKT::Scene::UI::LongPressEvent> _longPressEvent;  // on the same object
    Engine::Ref<Engine::Image> _imageStamp, _imageCheckMark, _imageSoundIcon;
    Engine::OptionalRef<Engine::SceneObject> objEmptyText;  // "put one here"; only decks have it
    RECORD(StampIconView, _longPressEvent, _imageStamp, _imageCheckMark, _imageSoundIcon, objEmptyText)

    using Pressed = std::function<void(const StampDeckDetailData&)>;
    Pressed onPressStamp, onLongPressStamp;

    void SetUpIconView(const StampDeckDetailData& data);

    void OnPointerDown(Engine::PointerEvent&) override { isLongPress_ = false; }

protected:
    void OnCreate() override;

private:
    void SetStatus(StampIconStatus status);

    StampDeckDetailData data_;
    bool isLongPress_ = false;  // the finger is still there: lifting it is no tap
};

}  // namespace Ivra::Scenes::Common::Stamp::Edit
