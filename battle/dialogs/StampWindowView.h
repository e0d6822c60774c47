#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "assets/sound/SoundSinglePlayer.h"
#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Util::Stamp {
struct StampCacheData;
}

namespace Ivra::Scenes::Battle::Stamp {

// One stamp on a button; 0 is none.
class StampBtnView : public Engine::Component {
public:
    static StampBtnView* Create(Engine::Transform* parent);

    std::function<void(int32_t stampId)> OnClickStamp;
    void SetStamp(const Util::Stamp::StampCacheData* stamp);  // without one, the button goes
    int32_t StampId() const { return stampId_; }

protected:
    void OnCreate() override;

    Engine::Ref<Engine::Image> imgStamp;
    Engine::Ref<Engine::Button> btnStamp;

public:
    RECORD(StampBtnView, imgStamp, btnStamp)

private:
    int32_t stampId_ = 0;
};

// The stamps that a player can send to the others, from one of his three decks. They appear at the sender's tab on
// every member's screen; some come by themselves. Only shared and live battles have stamps.
class StampWindowView : public Engine::Component {
public:
    void SetupStamp();
    bool IsLoading() const { return _isLoading; }
    // What the button does depends on the battle's state: it greets, thanks, or opens the window.
    void OnClickStampWindowBtn(int32_t controlState);
    void CloseWindow();

    // Tabs go by the order of the turns.
    void DisplayStamp(int32_t id, int32_t tabIndex);
    void GreetingStamp(int32_t tabIndex) { ShowStamp(tabIndex, GREETING); }
    void ThanksStamp(int32_t tabIndex) { ShowStamp(tabIndex, THANKS); }
    void DisplayStampChangeTarget(int32_t tabIndex) { ShowStamp(tabIndex, CHANGE_TARGET); }
    void DrawAssistStamp(int32_t tabIndex) { ShowStamp(tabIndex, DRAW_ASSIST); }
    // This player aims at another enemy, and the others hear of it.
    void DisplayStampWhenChangeTarget();

protected:
    void OnCreate() override;

    static constexpr size_t ButtonNum = 12;
    Engine::Ref<Engine::Animator> _stampWindowAnimator;
    Engine::Ref<IVKT::Animation::EventReceiver> _stampWindowAnimReceiver;
    std::array<Engine::Ref<Engine::Transform>, ButtonNum> _stampPositions;
    Engine::Ref<Engine::SceneObject> _windowRoot;
    Engine::Ref<Engine::Button> _outsideWindowArea;
    Engine::Ref<Engine::Button> _closeStampButton;
    std::array<Engine::Ref<Engine::Toggle>, 3> _stampWindowTabs;
    Engine::Ref<Engine::SceneObject> _emptyNotice;  // the chosen deck has no stamps

public:
    RECORD(StampWindowView, _stampWindowAnimator, _stampWindowAnimReceiver, _stampPositions, _windowRoot,
           _outsideWindowArea, _closeStampButton, _stampWindowTabs, _emptyNotice)

private:
    // The stamps that come by themselves.
    enum DEFAULT_SET_STAMP : int32_t {
        GREETING = 1000001,
        THANKS = 1000002,
        CHANGE_TARGET = 1000013,
        DRAW_ASSIST = 1000014
    };

    void InitializeStampDeck();
    void SetupMyStampDeck(int32_t deckNo);
    void SetWindow(bool isOpen);
    void OnClickStamp(int32_t id);
    bool ShowStamp(int32_t tabIndex, int32_t id);
    Engine::Routine HideStamp(int32_t tabIndex);
    Engine::Routine PlaySound(int32_t id, int32_t tabIndex);
    static int32_t GetPlayerTabIndex();

    std::array<Engine::Ref<StampBtnView>, ButtonNum> _stampBtnView;
    std::map<int32_t, SoundSinglePlayer> _soundSinglePlayer;  // by the tab
    std::map<int32_t, Engine::RoutineHandle> hiding_;         // likewise
    bool _isLoading = false;
    bool isOpen_ = false;
};

}  // namespace Ivra::Scenes::Battle::Stamp
