#pragma once

#include <functional>
#include <memory>

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "framework/core/state/Mode.h"
#include "framework/core/touch/Info.h"
#include "scenes/map/continent/MapTarget.h"

namespace Ivra::Scenes::Map {

// Brings fingers to the map: one drags and flicks it, two zoom. It decides when the map may be moved at all, and lets
// the main menu slide out of the way of a drag. Fingers that come down on a panel belong to that panel.
class MapDrag : public Engine::Component {
public:
    bool enableInput = true;
    bool isWindowOpen = false;
    Engine::OptionalRef<MapTarget> mapTarget;
    float dragRate = 0.05f;  // how far a drag goes before the menu leaves, of the screen's width
    RECORD(MapDrag, mapTarget, dragRate)

    // Also takes back a flick that would follow.
    bool IsEnableDrag() const;
    void MultiTap(bool isEnabled);
    void addOnChangeZoomRate(std::function<void(MapTarget::ZOOM)> listener);
    MapTarget* getMapTargetScript() const { return mapTarget; }

protected:
    void OnEnable() override;
    void OnDestroy() override;

private:
    using Info = ZLKIT::Touch::Info;

    void RegisterTwo();
    void UnRegisterTwo();
    void OnStart();
    void OnMove(const Info& info);
    void OnRelease();

    bool isRegistered_ = false;
    bool resisteredPinch = false;
    bool isOnPanel_ = false;  // the finger came down on something else
    bool isDrag = false;
    bool dragmode = false;  // the menu has been asked to leave
    Engine::Vector2 startPos;
};

// Scales a flat panel between two fingers.
class PinchScalingManager : public Engine::Component {
public:
    struct Range {
        float min = 1, max = 1;
        RECORD(Range, min, max)
    };

    Engine::Ref<Engine::Transform> content, wrapper, initial_pos;
    float scale = 1;
    Range RangeScale;
    RECORD(PinchScalingManager, content, wrapper, initial_pos, scale, RangeScale)

    void InitPinch();
    void SetNewScale(float new_scale);
    void UpdateScaling();
    float Calcdistance() const;

protected:
    void OnFrame() override { MobileControl(); }

private:
    void MobileControl();

    bool isPinch = false;
    Engine::Vector3 center;
    float max_distance = 2;  // between the fingers at scale 1
};

// A lock against a second tap that follows at once.
class MultiTapManager : public Engine::Component {
public:
    static constexpr int MAX_FRAME = 5;
    STATES(State, None, Lock, UnLock, Term)

    static MultiTapManager& Instance();
    // True while locked; else it locks, and the caller goes on.
    bool isLockEventExec();
    static void UnLockEventExec();

protected:
    void OnFrame() override { mode_->proc(); }
    void OnDestroy() override;

private:
    void SetUp();
    void Delete();
    void Lock_Proc();
    void UnLock_Init();
    void Term_Init() { Delete(); }

    static inline Engine::Ref<MultiTapManager> instance_;
    bool isLock = false;
    int lockTimeCounter = 0;
    std::unique_ptr<ZLKIT::Common::Mode> mode_;
};

}  // namespace Ivra::Scenes::Map
