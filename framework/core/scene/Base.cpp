#include "framework/core/scene/Base.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Utf.h"
#include "engine/frame/Time.h"
#include "framework/core/scene/Manager.h"

namespace ZLKIT::Scene {

const std::string& Base::sceneName() const {
    static const std::string none;
    return sceneId.type ? sceneId.type->name : none;
}

void Base::OnBackScene() { Manager::BackSceneResultNothing(); }

void Base::Enter(State newState, const std::function<void()>& hook) {
    const auto self = shared_from_this();  // a hook may leave this scene for good
    state = newState;
    hook();
    for (const auto& listener : std::vector(onChangeState)) listener(state);
}

void Base::OnInit() {
    Enter(State::Init, [this] { OnInitScene(); });
}
void Base::OnStart() {
    Enter(State::Start, [this] { OnStartScene(); });
}
void Base::OnPlay() {
    Enter(State::Play, [this] { OnStartControl(); });
}
void Base::OnStop() {
    Enter(State::Stop, [this] { OnStopControl(); });
}
void Base::OnPrepareEnd(bool isNextAddScene) {
    Enter(State::PrepareEnd, [this, isNextAddScene] { OnPrepareEndScene(isNextAddScene); });
}
void Base::OnEnd() {
    Enter(State::End, [this] { OnEndScene(); });
}
void Base::OnDestroy() {
    Enter(State::Destroy, [this] { OnDestroyScene(); });
}

uint32_t Base::calcHash(std::string_view text) {
    uint32_t hash = 5381;
    for (const char16_t unit : Engine::ToUtf16(text)) hash = hash * 33 + unit;
    return hash;
}

uint32_t Base::calcHash(uint32_t number) {
    uint32_t hash = 5381;
    for (int byte = 0; byte < 4; ++byte) hash = hash * 33 + (number >> 8 * byte & 0xff);
    return hash;
}

const Progress* Base::FindProgress(uint32_t id) const {
    const auto found = std::find_if(progress_.begin(), progress_.end(), [id](const Progress& p) { return p.id == id; });
    return found == progress_.end() ? nullptr : &*found;
}

uint32_t Base::addProgress(uint32_t id) {
    if (FindProgress(id)) {
        Engine::Log::Error("progress id collision: " + std::to_string(id));
    } else {
        progress_.push_back({id, 0, false});
    }
    return id;
}

void Base::removeProgress(uint32_t id) {
    const Progress* entry = FindProgress(id);
    if (!entry) return;
    progress_[entry - progress_.data()] = progress_.back();
    progress_.pop_back();
}

void Base::setDoneProgress(uint32_t id, bool done) {
    if (const Progress* entry = FindProgress(id)) progress_[entry - progress_.data()].done = done;
}

void Base::setProgress(uint32_t id, float value) {
    if (const Progress* entry = FindProgress(id)) progress_[entry - progress_.data()].value = value;
}

float Base::getProgress(uint32_t id) const {
    const Progress* entry = FindProgress(id);
    return entry ? entry->value : 100;
}

bool Base::checkDoneProgress(uint32_t id) const {
    const Progress* entry = FindProgress(id);
    return !entry || entry->done;
}

bool Base::existsProgress(uint32_t id) const { return FindProgress(id) != nullptr; }

bool Base::isDoneProgressAll() const {
    return std::all_of(progress_.begin(), progress_.end(), [](const Progress& entry) { return entry.done; });
}

Base::Running* Base::FindRoutine(const std::string& name) {
    const auto found = std::find_if(routines_.begin(), routines_.end(), [&](const auto& r) { return r->name == name; });
    return found == routines_.end() ? nullptr : found->get();
}

bool Base::isFinishCoroutine(const std::string& name) const { return !const_cast<Base*>(this)->FindRoutine(name); }

bool Base::startCoroutine(const std::string& name, Engine::Routine routine) {
    if (!isFinishCoroutine(name)) {
        Engine::Log::Error("[Scene Coroutine] : duplicate name -> " + name);
        return false;
    }
    auto running = std::make_shared<Running>();
    running->name = name;
    running->routine = std::move(routine);
    routines_.push_back(std::move(running));
    return true;
}

void Base::StartGate(const std::string& name, Engine::Routine routine) {
    if (std::find(gates_.begin(), gates_.end(), name) != gates_.end()) {
        Engine::Log::Error("[Scene Coroutine] : duplicate name -> " + name);
    } else if (startCoroutine(name, std::move(routine))) {
        gates_.push_back(name);
    }
}

void Base::startCoroutineWaitBeforeStartScene(const std::string& name, Engine::Routine routine) {
    if (state == State::Init) return StartGate(name, std::move(routine));
    Engine::Log::Error(
        "[Scene Croutine] : call startCoroutineWaitBeforeStartScene() in OnInitScene() or OnInitSceneWait()");
}

void Base::startCoroutineWaitBeforeStartControl(const std::string& name, Engine::Routine routine) {
    if (state == State::Start) return StartGate(name, std::move(routine));
    Engine::Log::Error(
        "[Scene Croutine] : call startCoroutineWaitBeforeStartControl() in OnStartScene() or OnStartSceneWait()");
}

void Base::startCoroutineWaitBeforeEndScene(const std::string& name, Engine::Routine routine) {
    if (state == State::PrepareEnd) return StartGate(name, std::move(routine));
    Engine::Log::Error("[Scene Croutine] : call startCoroutineWaitBeforeEndScene() in OnPrepareEndScene()");
}

void Base::stopCoroutine(const std::string& name) {
    std::erase_if(routines_, [&](const auto& running) { return running->name == name; });
    std::erase(gates_, name);
}

void Base::stopAllCoroutine() {
    // The routine that calls this is destroyed once it has come to its next stop (see StepRunning).
    routines_.clear();
    gates_.clear();
}

std::vector<std::string> Base::RoutineNames(bool isWaiting) const {
    std::vector<std::string> names;
    for (const auto& running : routines_) {
        if (running->isWaiting == isWaiting) names.push_back(running->name);
    }
    std::reverse(names.begin(), names.end());
    return names;
}

void Base::UpdateCoroutine() {
    if (routines_.empty()) return;
    // The newest first, and by name, because routines start and stop each other.
    for (const std::string& name : RoutineNames(true)) StepWaiting(name);
    for (const std::string& name : RoutineNames(false)) StepRunning(name);
}

void Base::StepWaiting(const std::string& name) {
    Running* running = FindRoutine(name);
    if (!running || !running->isWaiting) return;
    if (running->isWaitOver) {
        running->isWaiting = running->isWaitOver = false;
        // Now it counts as the newest.
        const auto place = std::ranges::find(routines_, running, &std::shared_ptr<Running>::get);
        std::rotate(place, place + 1, routines_.end());
        return;
    }
    running->elapsed += Engine::Time::Delta();
    running->isWaitOver = running->elapsed >= running->seconds;
}

void Base::StepRunning(const std::string& name) {
    const auto found = std::find_if(routines_.begin(), routines_.end(), [&](const auto& r) { return r->name == name; });
    if (found == routines_.end() || (*found)->isWaiting) return;
    const std::shared_ptr<Running> running = *found;  // it may stop itself while it runs
    if (!running->routine.Step()) {
        if (FindRoutine(name) == running.get()) stopCoroutine(name);
        return;
    }
    const Engine::Yielded& yielded = running->routine.LastYield();
    switch (yielded.kind) {
        case Engine::Yielded::Kind::Nothing:
            break;
        case Engine::Yielded::Kind::Seconds:
            running->isWaiting = true;
            running->seconds = yielded.seconds;
            running->elapsed = 0;
            break;
        default:
            Engine::Log::Error("[Scene Coroutine] : " + name + " : return value not supported -> " +
                               (yielded.value ? yielded.value.TypeName() : "engine wait"));
    }
}

void Base::SendArgument(const SceneID& previous, const Engine::Value& argument) {
    prevSceneId = previous;
    if (argument) {
        DeliverArgument(previous, argument);
    } else if (previous.name.empty() && previous.type) {
        ReceiveArgumentNothing(*previous.type);
    } else {
        ReceiveArgumentNothing(previous.name);
    }
}

void Base::SendResult(const SceneID& previous, const SceneID& from, const Engine::Value& result) {
    DeliverResult(previous, from, result);
}

}  // namespace ZLKIT::Scene
