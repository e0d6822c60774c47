#pragma once

#include <array>
#include <memory>
#include <vector>

#include "framework/core/state/Mode.h"
#include "scenes/hub/events/EventBase.h"

namespace Ivra::Scenes::Connection {

// Runs the events of an arrival one after another, above the home screen or the world map: first those of the queue
// `First`, then `Normal`, then `Last`. The hub fills the queues, and others may add to them at any time. The screen
// that the player arrives at calls `Init` and `Exec` when it is ready, and waits until `GetEnd` answers true. Until
// then the player can't touch the screen beneath.
//
// The manager belongs to no screen: what was queued waits through changes of scene until somebody runs it.
class EventManager : public Engine::Component {
public:
    // The first three are the queues, too. `ALL` names none.
    STATES(Event_State, First, Normal, Last, Wait, ALL)

    static EventManager& instance();

    template <class T>
    T* Add(Event_State queue) {
        T* const event = gameObject->AddComponent<T>();
        Enqueue(event, queue);
        return event;
    }
    // For events of screens that only their names tell.
    void Add(const Engine::ClassInfo& eventClass, Event_State queue);
    // The same unless there is one of that class.
    template <class T>
    void AddEventComponent(Event_State queue) {
        if (!gameObject->GetComponent<T>()) Add<T>(queue);
    }
    template <class T>
    bool Contains() const {
        return IsQueued(gameObject->GetComponent<T>());
    }

    void Init();
    void Exec() { mode_->set(Event_State::First); }
    // Destroys an event that is queued; any other stays.
    void Remove(EventBase* event);
    static void RemoveAllEvent();

    bool GetEnd() const;  // all queues are empty
    bool IsAllExeced(Event_State queue) const { return !IsQueue(queue) || queues_[static_cast<size_t>(queue)].empty(); }
    // Whether the queue that runs comes before this one.
    bool IsEventEndCheck(Event_State queue) const { return exectingType < queue; }

    // Whether the main menu and the world map take touches. They don't while events run, or something is loaded.
    static void setEnableScreenTouch(bool enable);

protected:
    void OnCreate() override;
    void OnFrame() override { mode_->proc(); }

private:
    using Queue = std::vector<Engine::Ref<EventBase>>;

    static bool IsQueue(Event_State queue) { return queue < Event_State::Wait; }
    void Enqueue(EventBase* event, Event_State queue);
    bool IsQueued(const EventBase* event) const;
    void Run(Event_State queue, Event_State next);

    void First_Proc() { Run(Event_State::First, Event_State::Normal); }
    void Normal_Proc() { Run(Event_State::Normal, Event_State::Last); }
    void Last_Proc() { Run(Event_State::Last, Event_State::Wait); }
    void Wait_Init() { LetGo(); }
    void LetGo();

    static inline Engine::Ref<EventManager> evm_instance;
    std::array<Queue, 3> queues_;
    bool holdsTouches_ = false;
    Event_State exectingType = Event_State::First;  // the queue that ran last
    std::unique_ptr<ZLKIT::Common::Mode> mode_;
};

}  // namespace Ivra::Scenes::Connection
