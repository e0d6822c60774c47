#include "engine/ui/ScenePart.h"

#include <typeinfo>
#include <unordered_map>

#include "engine/draw/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Scrollbar.h"

namespace Engine {

namespace {

ScenePart Find(const Component& component) {
    if (dynamic_cast<const Graphic*>(&component)) return ScenePart::Graphic;
    if (dynamic_cast<const Renderer*>(&component)) return ScenePart::Renderer;
    if (dynamic_cast<const Canvas*>(&component)) return ScenePart::Canvas;
    if (dynamic_cast<const CanvasGroup*>(&component)) return ScenePart::CanvasGroup;
    if (dynamic_cast<const RectMask*>(&component)) return ScenePart::RectMask;
    if (dynamic_cast<const SortingGroup*>(&component)) return ScenePart::SortingGroup;
    if (dynamic_cast<const Scrollbar*>(&component)) return ScenePart::Scrollbar;
    return ScenePart::None;
}

}  // namespace

ScenePart PartOf(const Component& component) {
    static std::unordered_map<const std::type_info*, ScenePart> known;
    const std::type_info* type = &typeid(component);
    const auto found = known.find(type);
    return found != known.end() ? found->second : known.emplace(type, Find(component)).first->second;
}

}  // namespace Engine
