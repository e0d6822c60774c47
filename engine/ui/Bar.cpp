/*
 * Turns shares of a track into anchors for a part, and a finger's position back into a share; both
 * ways mirror the value for reversed directions, so they agree on where 0 lies.
 */
#include "engine/ui/Bar.h"

#include "engine/ui/EventSystem.h"

namespace Engine {

namespace {

bool IsVertical(BarDirection direction) {
    return direction == BarDirection::BottomToTop || direction == BarDirection::TopToBottom;
}

bool IsReversed(BarDirection direction) {
    return direction == BarDirection::RightToLeft || direction == BarDirection::TopToBottom;
}

}  // namespace

void SpanTrack(Transform& part, BarDirection direction, float from, float to) {
    // Mirroring also swaps the ends, so low stays below high: 0.2 to 0.5 becomes 0.5 to 0.8.
    const float low = IsReversed(direction) ? 1 - to : from, high = IsReversed(direction) ? 1 - from : to;
    Vector2 min = part.AnchorMin(), max = part.AnchorMax();
    (IsVertical(direction) ? min.y : min.x) = low;
    (IsVertical(direction) ? max.y : max.x) = high;
    if (min != part.AnchorMin() || max != part.AnchorMax()) part.SetAnchors(min, max);
}

float PlaceOnTrack(const Transform& track, BarDirection direction, const PointerEvent& event) {
    Vector2 finger;
    ScreenToLocal(track, event.position, event.camera, finger);
    const Rect rect = track.GetRect();
    const float length = IsVertical(direction) ? rect.height : rect.width;
    const float way = IsVertical(direction) ? finger.y - rect.y : finger.x - rect.x;
    // A track without length counts as share 0 instead of dividing by zero; reversed, that comes
    // out as 1.
    const float share = length > 0 ? way / length : 0;
    return IsReversed(direction) ? 1 - share : share;
}

}  // namespace Engine
