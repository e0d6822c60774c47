#pragma once

#include <array>
#include <functional>

#include "engine/ui/Image.h"
#include "framework/ui/widgets/ButtonCommon.h"

namespace Ivra::Scenes::Gacha::Multi::Room {

// What the lottery costs each member, on the button that begins it.
class RoomBtnUseItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> _imageItemIcon;
    Engine::Ref<Engine::Text> _txtUseNum;
    RECORD(RoomBtnUseItemView, _imageItemIcon, _txtUseNum)

    void SetUp(int32_t gachaId);
};

// The one button that matters to the player now: the host's to start, a guest's to be ready, or not to be it any more.
class RoomButtonView : public Engine::Component {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnGachaStart, _btnGuestReady, _btnGuestRelease;
    Engine::Ref<RoomBtnUseItemView> _btnGachaItemView, _btnGuestItemView, _btnGuestReleaseItemView;
    RECORD(RoomButtonView, _btnGachaStart, _btnGuestReady, _btnGuestRelease, _btnGachaItemView, _btnGuestItemView,
           _btnGuestReleaseItemView)

    void SetEvent(std::function<void()> onClickGachaStart, std::function<void()> onClickGuestReady,
                  std::function<void()> onClickGuestRelease);
    void SetGachaItem(int32_t gachaId);

    void AllHide() { ShowOnly(nullptr); }
    void ShowGachaStartButton(bool isShadow);  // in the shadow it can't be tapped, and says why
    void ShowReadyButton() { ShowOnly(_btnGuestReady); }
    void ShowReleaseButton() { ShowOnly(_btnGuestRelease); }
    // Draws the eye to it, for as long as this is called.
    void SetFlashReadyButton();

private:
    void ShowOnly(const IVKT::Scene::UI::ButtonCommon* shown);
};

}  // namespace Ivra::Scenes::Gacha::Multi::Room
