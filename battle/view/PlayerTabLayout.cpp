/*
 * Draws the state of the players' tabs: brightness for the one who thinks, size for the one whose
 * hand is shown, and colour for the names. One thinking frame serves all tabs and slides to the
 * next thinker, while each tab also has its own marker. Calls with an index outside the tabs do
 * nothing.
 */
#include "battle/view/PlayerTabLayout.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

namespace {

constexpr float kSlideSeconds = 0.5f;
constexpr Engine::Color kBright{1, 1, 1, 1}, kDark{0.84f, 0.84f, 0.88f, 1};
constexpr Engine::Color kInk{43 / 255.f, 42 / 255.f, 51 / 255.f, 1}, kLost{0.4f, 0.4f, 0.4f, 1};
constexpr Engine::Color kOnPaper{0.45f, 0.45f, 0.45f, 1};  // darkens the colours of names, which are light

}  // namespace

void PlayerTabLayout::SetTabSprite(int32_t thinkingIndex, int32_t activeIndex) {
    for (int32_t i = 0; i < std::ssize(infoTab); ++i) {
        infoTab[i].frame->SetColor(i == thinkingIndex ? kBright : kDark);
        const float scale = i == activeIndex ? 1.1f : 1;
        infoTab[i].frame->transform->SetLocalScale({scale, scale, 1});
        // Between the turns it stays around the last one.
        const bool isFramed = thinkingIndex < 0 ? infoTab[i].thinking->IsActiveSelf() : i == thinkingIndex;
        if (isFramed) thinkingFrame->SetLocalScale({scale, scale, 1});
    }
}

void PlayerTabLayout::EnableThinking(int32_t index, bool flag) {
    if (!IsTab(index)) return;
    // While the layout is inactive, only the tab's marker switches and the frame stays where it
    // is.
    if (flag && IsActive()) {
        thinkingFrame->gameObject->SetActive(true);
        StartRoutine(Slide(infoTab[index].frame->transform));
    }
    infoTab[index].thinking->SetActive(flag);
}

Engine::Routine PlayerTabLayout::Slide(Engine::Ref<Engine::Transform> tab) {
    const float start = thinkingFrame->Position().x;
    // Ends early when the tab is destroyed.
    for (float elapsed = 0; tab; elapsed += Engine::Time::Delta()) {
        const float part = std::clamp(curve.Evaluate(std::min(elapsed / kSlideSeconds, 1.f)), 0.f, 1.f);
        Engine::Vector3 place = thinkingFrame->Position();
        // The tab's place is read anew in each frame, so the slide still lands on it if it moves.
        // From 100 to 300, a part of 0.5 gives 200.
        place.x = start + (tab->Position().x - start) * part;
        thinkingFrame->SetPosition(place);
        // Tested after the move, so the last step has used the curve's end.
        if (elapsed >= kSlideSeconds) co_return;
        co_await Engine::NextFrame{};
    }
}

void PlayerTabLayout::SetNameText(int32_t index, const std::string& name, bool isLocalPlayer) {
    if (!IsTab(index)) return;
    infoTab[index].playerName->SetText(name);
    // Reads ownColor as it is now, so SetOwnColor has to come first. A channel of 1 becomes 0.45.
    infoTab[index].playerName->SetColor(isLocalPlayer ? infoTab[index].ownColor * kOnPaper : kInk);
}

void PlayerTabLayout::SetDisConnectNameText(int32_t index, const std::string& name) {
    SetNameText(index, name, false);
    // Has to follow SetNameText, which sets the ink colour.
    if (IsTab(index)) infoTab[index].playerName->SetColor(kLost);
}

void PlayerTabLayout::SetOwnColor(int32_t index, const Engine::Color& color) {
    if (IsTab(index)) infoTab[index].ownColor = color;
}

void PlayerTabLayout::SetButtonAction(int32_t index, std::function<void()> action) {
    if (IsTab(index)) infoTab[index].button->onClick.AddListener(this, std::move(action));
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::PlayerTabLayout)
