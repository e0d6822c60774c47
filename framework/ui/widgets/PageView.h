#pragma once

#include <array>
#include <functional>

#include "engine/assets/Template.h"
#include "engine/ui/PointerEvent.h"

namespace ZLKIT::GUI {

// Pages that a flick turns, one at a time; after the last comes the first. Two objects take turns in showing them.
class PageView : public Engine::Component, public Engine::DragHandler {
public:
    MEMBER_ENUM(Direction, Horizontal, Vertical)
    MEMBER_ENUM(Move, None, Next, Back)
    using PageCallback = std::function<void(int page, Engine::SceneObject* object)>;

    PageCallback onStart;   // for each of the two objects
    PageCallback onChange;  // the object is about to show the page
    Engine::TemplateAsset prefab;
    Direction direction = Direction::Horizontal;
    Engine::Ref<Engine::Transform> viewport, contentRoot;
    float scrollDistance = 100;  // of the shortest flick, in the screen's pixels
    float scrollSpeed = 0.3f;    // the share of the remaining way that a page goes in a sixtieth of a second
    RECORD(PageView, prefab, direction, viewport, contentRoot, scrollDistance, scrollSpeed)

    void Setup(int pageCount) { Setup(pageCount, prefab); }
    void Setup(int pageCount, const Engine::TemplateAsset& obj);
    void Setup(int pageCount, const Engine::SceneObject* obj);
    // With one or two objects that the caller has made.
    void Setup(int pageCount, const std::vector<Engine::SceneObject*>& gos);
    void Play(bool forward);

    void OnBeginDrag(Engine::PointerEvent& event) override;
    void OnEndDrag(Engine::PointerEvent& event) override;

protected:
    void OnFrame() override;
    void Exec();

private:
    template <class Source>
    void SetupCopies(int pageCount, const Source& source);
    // From one page to the next.
    Engine::Vector2 Way() const;

    Move move = Move::None;
    int active = 0;  // which of the two objects shows the current page
    int current = 0;
    int count = 0;
    std::array<Engine::Ref<Engine::Transform>, 2> contents;
    std::array<Engine::Vector2, 2> moveTo;
    double time = 0;  // of the drag's beginning
    bool down = false;
    Engine::Vector2 downPos;
};

}  // namespace ZLKIT::GUI
