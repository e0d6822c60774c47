#include "scenes/hub/events/EventManager.h"

#include <algorithm>

#include "scenes/hub/WorldMap.h"
#include "scenes/hub/loading/NowLoading.h"
#include "scenes/shell/MainMenuView.h"

namespace Ivra::Scenes::Connection {

// By itself, not as the first of its queue: while it ran, others may have come in before it.
void EventBase::Close() { EventManager::instance().Remove(this); }

EventManager& EventManager::instance() {
    if (!evm_instance) evm_instance = Engine::SceneObject::Create("EventManager")->AddComponent<EventManager>();
    return *evm_instance;
}

void EventManager::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<Event_State>(this);
    mode_->set(Event_State::Wait);
}

void EventManager::Add(const Engine::ClassInfo& eventClass, Event_State queue) {
    if (auto* const event = dynamic_cast<EventBase*>(gameObject->AddComponent(eventClass))) Enqueue(event, queue);
}

void EventManager::Enqueue(EventBase* event, Event_State queue) {
    if (IsQueue(queue)) queues_[static_cast<size_t>(queue)].emplace_back(event);
}

void EventManager::Init() {
    // A copy, since events may queue others.
    for (const Queue& queue : std::array(queues_)) {
        for (const auto& event : queue) {
            if (event) event->Init();
        }
    }
    holdsTouches_ = true;
    setEnableScreenTouch(false);
}

void EventManager::LetGo() {
    holdsTouches_ = false;
    setEnableScreenTouch(true);
}

void EventManager::Run(Event_State queue, Event_State next) {
    const Queue& events = queues_[static_cast<size_t>(queue)];
    if (events.empty()) return mode_->set(next);
    exectingType = queue;
    events.front()->Exec();
}

void EventManager::Remove(EventBase* event) {
    for (Queue& queue : queues_) {
        if (std::erase_if(queue, [&](const auto& queued) { return queued == event; }) == 0) continue;
        Engine::SceneObject::Destroy(event);
        return;
    }
}

void EventManager::RemoveAllEvent() {
    EventManager& manager = instance();
    for (Queue& queue : manager.queues_) {
        for (const auto& event : queue) {
            if (!event) continue;
            event->StopAllRoutines();  // it may wait for a window that has gone just now
            Engine::SceneObject::Destroy(event);
        }
        queue.clear();
    }
    manager.mode_->set(Event_State::Wait);
    manager.LetGo();
}

bool EventManager::GetEnd() const { return std::ranges::all_of(queues_, &Queue::empty); }

bool EventManager::IsQueued(const EventBase* event) const {
    return event && std::ranges::any_of(queues_, [&](const Queue& queue) {
               return std::ranges::any_of(queue, [&](const auto& queued) { return queued == event; });
           });
}

void EventManager::setEnableScreenTouch(bool enable) {
    enable = enable && !Loading::NowLoading::isEnable() && !(evm_instance && evm_instance->holdsTouches_);
    if (auto* const menu = Map::MainMenuView::GetInstance()) menu->setScreenMask(!enable);
    WorldMap::Current().EnableTouch(enable);
}

}  // namespace Ivra::Scenes::Connection
