/*
 * Plays the game from a written script, as a player's hands and eyes would. The constructor splits
 * the text into lines; Run then alternates Step, which tries the current line, with StepFrame,
 * which moves the game on by a frame. A line is tried again frame after frame until it succeeds or
 * patience runs out, so the Try functions return false for "not yet" and leave the reason in
 * missing_. That reason ends up in failure_, which stops the run.
 */
#include "app/PlayScript.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <random>
#include <sstream>
#include <thread>

#include "engine/assets/Resources.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/http/Transfer.h"
#include "multiplay/relay/Socket.h"

using Engine::EventSystem;
using Engine::Input;
using Engine::SceneObject;

namespace {

constexpr float kFrame = 1 / 30.f;
constexpr float kLongestWait = 1 / 250.f;
constexpr float kLongestAnswer = 8;  // there are also downloads for which nobody waits

// When an answer comes that is late by chance. Of those that follow each other closely, few are, or a large download
// would take hours.
class Lateness {
public:
    explicit Lateness(int seed) : dice_(seed) {}
    float operator()() {
        const double now = Engine::Time::UnscaledNow();
        // The longest gap drawn below is 6 seconds, twice a delay of 3, so this bound changes
        // nothing on a steady clock. When the clock starts again at 0, it pulls a nextAt_ of, say,
        // 500 down to 6.
        nextAt_ = std::min(nextAt_, now + 6);  // each start of the game begins a new clock
        if (now < nextAt_ || dice_() % 3 == 0) return 0;
        const float seconds = std::uniform_real_distribution(0.3f, 3.f)(dice_);
        nextAt_ = now + std::uniform_real_distribution(0.f, 2 * seconds)(dice_);
        return seconds;
    }

private:
    std::mt19937 dice_;
    double nextAt_ = 0;
};

// As on a slow line, when the variable LATE is set to a seed: answers come up to three seconds late, and what is loaded
// takes some frames.
bool IsLineSlow() {
    // Runs once, at the first frame, and installs the lateness before that frame is stepped. A
    // seed that isn't a number counts as 0 and still makes the line slow.
    static const bool isSlow = [] {
        const char* const seed = std::getenv("LATE");
        if (seed) ZLKIT::Http::Transfer::lateness = Lateness(std::atoi(seed));
        return seed != nullptr;
    }();
    return isSlow;
}

}  // namespace

PlayScript::PlayScript(std::string_view text) : since_(Engine::Time::UnscaledNow()) {
    std::istringstream stream{std::string(text)};
    for (std::string written; std::getline(stream, written);) {
        // Without a # find gives npos and substr keeps the whole line. The cut comes before the
        // splitting, so a # can't be part of a text to type.
        std::istringstream words(written.substr(0, written.find('#')));
        Line line;
        if (!(words >> line.command)) continue;
        words >> line.subject >> std::ws;
        std::getline(words, line.rest);
        lines_.push_back(std::move(line));
    }
}

std::string PlayScript::Run() {
    while (Step()) StepFrame();
    return failure_;
}

// Servers and other players know nothing of game time: while one is asked, that doesn't run ahead of the clock. A frame
// that takes long on a busy machine counts little, because the server is held up as well.
void PlayScript::StepFrame() {
    using Clock = std::chrono::steady_clock;
    static Clock::time_point last = Clock::now();
    // On a slow line loading is forced to finish on every 20th frame, so the game has to get
    // through frames in which something is still missing.
    if (!IsLineSlow() || Engine::Time::FrameCount() % 20 == 0) Engine::Resources::FinishLoading();
    float seconds = kFrame;
    const bool isServerAsked = ZLKIT::Http::Transfer::IsAnyRunning();
    if (isServerAsked || ZLKIT::WebSocket::Socket::IsAnyInUse()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const std::chrono::duration<float> taken = Clock::now() - last;
        // A frame that took 10 ms counts as 4 ms while a server is asked, but as 10 ms when just a
        // socket is in use.
        seconds = std::min(taken.count(), isServerAsked ? kLongestWait : kFrame);
    }
    // Taken before the step, so that the next measurement includes the time the game itself spends
    // on this frame.
    last = Clock::now();
    Engine::Runtime::Instance().Step(seconds);
}

bool PlayScript::Step() {
    if (next_ == lines_.size() || !failure_.empty()) return false;
    const Line& line = lines_[next_];
    if (secondTapAt_ > 0) {
        TapAgain();
    } else if (Try(line)) {
        ++next_;
        since_ = Engine::Time::UnscaledNow();
    } else if (Engine::Time::UnscaledNow() - since_ > patience) {
        failure_ = line.command + " " + line.subject + " " + line.rest + ": " + missing_;
        Engine::Screen::SavePicture(pictureFolder / "failure.png");
    }
    return true;
}

bool PlayScript::Try(const Line& line) {
    if (line.command == "tap") return TryTap(line.subject);
    if (line.command == "drag") return TryDrag(line.subject, line.rest);
    if (line.command == "show") return TryShow(line.subject);
    if (line.command == "type") return TryType(line.subject, line.rest);
    if (line.command == "patience") {
        patience = std::stof(line.subject);
        return true;
    }
    if (line.command == "see") return TrySee(line.subject, line.rest);
    if (line.command == "wait") {
        missing_ = "time";
        const double now = Engine::Time::UnscaledNow();
        // Time counts from the last moment an answer was awaited: with "wait 1" and an answer that
        // comes after 2 seconds, the line ends at about 3. After kLongestAnswer askedAt_ stays
        // put, so a download that goes on delays "wait 1" to about 9 seconds, if patience lasts
        // that long.
        if (ZLKIT::Http::Transfer::IsAnyAwaited() && now - since_ < kLongestAnswer) askedAt_ = now;
        return now - std::max(since_, askedAt_) >= std::atof(line.subject.c_str());
    }
    if (line.command == "idle") {
        // Steps the frames in one go at full length, past StepFrame, so a running request doesn't
        // slow them: "idle 2" is about 60 frames.
        for (float left = std::stof(line.subject); left > 0; left -= kFrame) Engine::Runtime::Instance().Step(kFrame);
        return true;
    }
    if (line.command == "gone") {
        missing_ = "it is still there";
        return !EventSystem::Find(line.subject);
    }
    if (line.command == "open") {
        ZLKIT::Scene::Manager::AddScene(line.subject);
        return true;
    }
    if (line.command == "go") {
        // Succeeds without waiting for the new scene; a "scene" line after it waits until that is
        // in play.
        ZLKIT::Scene::Manager::ChangeScene(line.subject);
        return true;
    }
    if (line.command == "back") {
        // Each reason is set ahead of its check, so a failure names the one that held things up.
        missing_ = "the game is loading";
        if (ZLKIT::Scene::Manager::isKeptWaiting()) return false;
        missing_ = "what lies in front has only just come";
        if (!EventSystem::IsBackMeant()) return false;
        Input::ReleaseBack();
        return true;
    }
    if (line.command == "picture") {
        missing_ = "the picture can't be written";
        return Engine::Screen::SavePicture(pictureFolder / line.subject);
    }
    if (line.command == "scene") {
        const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
        missing_ =
            "the scene is " + (scene ? scene->sceneId.name + " (" + Engine::EnumName(scene->state) + ")" : "none");
        return scene && scene->sceneId.name == line.subject && scene->state == ZLKIT::Scene::Base::State::Play;
    }
    // Sets failure_ itself, so the run ends at the next Step instead of waiting for patience.
    failure_ = "unknown command: " + line.command;
    return false;
}

bool PlayScript::TryTap(const std::string& path) {
    missing_ = EventSystem::Tap(path);
    const SceneObject* object = missing_.empty() && doubleTap > 0 ? EventSystem::Find(path) : nullptr;
    // A second tap turns a check mark back, and a number further on.
    const bool isMeantOnce = object && (object->GetComponent<Engine::Toggle>() || object->name == "btnPlus");
    if (object && !isMeantOnce) secondTapAt_ = Engine::Time::UnscaledNow() + doubleTap;
    return missing_.empty();
}

void PlayScript::TapAgain() {
    if (Engine::Time::UnscaledNow() < secondTapAt_) return;
    secondTapAt_ = 0;
    // Taps where the pointer is, without looking the object up again, so it hits whatever has come
    // to lie there since.
    const Engine::Vector2 point = Input::PointerPosition();
    Input::Press(point);
    Input::Release(point);
}

// Takes a few frames, as a hand would: press, move, release.
bool PlayScript::TryDrag(const std::string& from, const std::string& to) {
    const SceneObject* source = EventSystem::Find(from);
    const SceneObject* target = EventSystem::Find(to);
    missing_ = std::string(source ? to : from) + " is not there";
    if (!source || !target) return false;
    const Engine::Vector2 start = EventSystem::ScreenPoint(*source), end = EventSystem::ScreenPoint(*target);
    constexpr int kMoves = 6;
    // Each call does one step: 0 presses, 1 to 6 move, 7 releases, so step 3 is halfway. Both ends
    // are looked up anew each time, so a target that moves is followed.
    if (dragStep_ == 0) {
        Input::Press(start);
    } else if (dragStep_ <= kMoves) {
        Input::Move(start + (end - start) * (static_cast<float>(dragStep_) / kMoves));
    } else {
        Input::Release(end);
        dragStep_ = 0;
        return true;
    }
    ++dragStep_;
    return false;
}

bool PlayScript::TryShow(const std::string& path) {
    const SceneObject* object = EventSystem::Find(path);
    auto* const list = object ? object->GetComponentInParent<Engine::ScrollView>() : nullptr;
    missing_ = object ? "it is in no list" : "it is not there";
    if (!list) return false;
    missing_ = "its list moves on";
    return list->Show(*object->transform);
}

bool PlayScript::TryType(const std::string& path, const std::string& text) {
    const SceneObject* object = EventSystem::Find(path);
    const auto* field = object ? object->GetComponent<Engine::InputField>() : nullptr;
    missing_ = "there is no such field";
    if (!field) return false;
    // Typing takes several frames: tap until the field is being edited, empty it, then type.
    if (!field->IsEditing()) {
        if (TryTap(path)) missing_ = "it can't be edited";
        return false;
    }
    // Texts come before keys within a frame.
    if (const size_t length = field->GetText().size(); length > 0) {
        Input::Type(Engine::EditKey::End);
        for (size_t i = 0; i < length; ++i) Input::Type(Engine::EditKey::Backspace);
        return false;
    }
    Input::Type(text);
    Input::Type(Engine::EditKey::Escape);
    return true;
}

bool PlayScript::TrySee(const std::string& path, const std::string& text) {
    const SceneObject* object = EventSystem::Find(path);
    const Engine::Text* shown = object ? object->GetComponentInChildren<Engine::Text>() : nullptr;
    missing_ = shown ? "it shows \"" + shown->GetText() + "\"" : "it is not there";
    // Without a text the object's presence is enough; with one, the Text found for it has to
    // contain that, not equal it.
    return object && (text.empty() || (shown && shown->GetText().find(text) != std::string::npos));
}
