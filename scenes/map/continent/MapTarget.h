#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>

#include "engine/animation/Curve.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "framework/core/state/Mode.h"

namespace Ivra::Scenes::Map {

class MapDrag;

// Moves the world under a camera that stands still: its place slides the map sideways, and its depth is the zoom. It
// follows the finger, glides on after a flick, keeps within four markers, and glides to a place when somebody asks.
// Depths grow with the screen's share of 1080 pixels.
class MapTarget : public Engine::Component {
public:
    using Vector3 = Engine::Vector3;
    STATES(State, None, Wait, Intertia, Term)
    // From the farthest view to the nearest.
    MEMBER_ENUM(ZOOM, MAX, HIGH, MIDLE, LOW, MIN, INVALID)

    // The last few points of a finger, the oldest first.
    class Queue {
    public:
        explicit Queue(size_t queueNum) : queueNum(queueNum) {}
        void Push(const Vector3& element);
        size_t Count() const { return queueList.size(); }
        void Clear() { queueList.clear(); }
        Vector3 Get(size_t elementId) const;

    private:
        size_t queueNum;
        std::deque<Vector3> queueList;
    };

    Engine::Ref<Engine::SceneObject> Map;
    Engine::Ref<Engine::SceneObject> minXObj, maxXObj, minYObj, maxYObj;
    Engine::Curve animCurve = Engine::Curve::EaseInOut(0, 0, 1, 1);  // of glides with a time
    RECORD(MapTarget, Map, minXObj, maxXObj, minYObj, maxYObj, animCurve)

    Engine::Ref<MapDrag> mapDrag;  // makes itself known

    static float MinZoom();
    static float MaxZoom();

    // Takes the limits from the markers and shows the player's piece.
    void SetUp();

    // Called every frame with a time, it glides there from the default view, the faster the farther.
    void SetTargetPosition(const Vector3& position, float lerp_time);
    bool GetIsHomingEnd() const { return isHomingEnd; }
    void SetIsHomingEnd(bool isEnd) { isHomingEnd = isEnd; }
    void SetHomingCanceled() { isHomingEnd = true; }
    // Glides in so many seconds: a place of the world comes before the camera, or the home view.
    void SetHorming(const Vector3& place, float seconds);
    void ResetMapPosition(float seconds);

    void setEnableInput(bool isEnabled);
    void OnStopControl() { wasDrag = false; }
    Engine::SceneObject* GetMapObj() const { return Map; }

    ZOOM GetZoom() const;
    void addOnChangeZoomRate(std::function<void(ZOOM)> listener) { zev.Add(std::move(listener)); }
    void CloseZoomRate() { zev.Clear(); }
    void InitZoomRate() { ZoomRate = ZOOM::INVALID; }  // it is told again

    // Fingers.
    void OnStart();
    Vector3 CalcTargetPosition();  // the finger has moved
    Vector3 CalcTargetPosition(Engine::Vector2 movement);
    void OnRelease() {
        if (isFlick) CalcFlickSpeed();
    }
    Vector3 CalcFlickSpeed();
    void OnStartTwo();
    void OnStopTwo() { offset = transform->Position().z; }
    void OnPinch(float distance);
    void SetIsFlick(bool isPossible) { isFlick = isPossible; }

    // Keeps the picture within the limits. The answer is what is left over above and below.
    float CalcClamp();
    void SetMapPosition(const Vector3& position, float lerp_time);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    // A glide that takes so long, whatever the way.
    struct HormingSubProc {
        Vector3 posTgt, posNow;
        float count = 0, countBase = 1;  // seconds left, and the share of the whole that a second is
    };

    void Intertia_Proc();
    void Homing();
    void End();
    void GlideTo(const Vector3& place, float seconds);
    void StepGlide();
    void UpdateZoomRate();
    void StopInertia();
    Vector3 FingerAt(float depth) const;

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    float minX = 0, maxX = 0, minY = 0, maxY = 0;
    Vector3 targetPosition;
    Vector3 prevInputInfomation, currentInputInformation;  // points of the world under the finger
    bool isFirstFrame = true;                              // the next step only notes the finger's place
    float offset = 0;                                      // the depth at which a pinch began
    bool enableDrag = true;                                // no pinch is under way
    Vector3 homingStartPos;
    float homingTimer = 0;  // 0 to 1
    bool isHomingEnd = false;
    float lerp_time_ = 0.01f;
    HormingSubProc glide_;
    Vector3 intervalVec;  // units per second
    bool wasDrag = false;
    bool isFlick = false;
    Vector3 pos_;
    float prev_camera_z = 0;
    Queue queueInputMouse{5};
    double lastMove_ = 0;  // when the finger moved
    ZOOM ZoomRate = ZOOM::INVALID;
    Engine::Event<ZOOM> zev;
};

}  // namespace Ivra::Scenes::Map
