#include "tests/play/Eye.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <ranges>
#include <sstream>
#include <utility>

#include "engine/frame/Runtime.h"
#include "engine/frame/Time.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/core/scene/Manager.h"

using Engine::Graphic;
using Engine::Time;

namespace {

constexpr double kWhile = 0.4;    // seconds: what stays for longer stands, what is away for longer has gone
constexpr float kClear = 0.3f;    // the opacity from which on something is missed
constexpr float kSudden = 0.9f;   // how much of it is back at once, unless it fades in
constexpr float kNear = 14;       // pixels
constexpr double kFlash = 0.6;    // seconds: as long as one curtain needs to lift and another one to fall
constexpr float kLift = 0.2f;     // how much lighter a screen becomes that flashes
constexpr float kDialog = 0.59f;  // as dark as a dialog makes the screen; some are darker, with a ground of their own
constexpr float kClosed = 0.99f;  // as dark as a curtain that hides everything

Eye* openEye = nullptr;

// Empty for a plain colour.
std::string KindOf(const Graphic& graphic) {
    if (dynamic_cast<const Engine::Text*>(&graphic)) return "text";
    const auto* image = dynamic_cast<const Engine::Image*>(&graphic);
    if (image && image->GetSprite()) return image->GetSprite()->name;
    const auto* raw = dynamic_cast<const Engine::RawImage*>(&graphic);
    return raw && raw->GetTexture() ? raw->GetTexture()->name : "";
}

std::string Describe(const Graphic& graphic) {
    std::string path = graphic.gameObject->name;
    for (const auto* up = graphic.transform->Parent(); up; up = up->Parent()) path = up->gameObject->name + "/" + path;
    const auto* text = dynamic_cast<const Engine::Text*>(&graphic);
    return path + (text ? " \"" + text->GetText() + "\"" : "");
}

std::string NameAbove(const Graphic& graphic) {
    const auto* const above = graphic.transform->Parent();
    return above ? above->gameObject->name : "";
}

void Report(const std::string& blink) {
    const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
    ADD_FAILURE() << blink << ", at " << Time::UnscaledNow() << " s in " << (scene ? scene->sceneId.name : "no scene");
}

template <class Sights>
auto FindSame(const Graphic* graphic, Sights& among) {
    return std::ranges::find_if(among, [graphic](const auto& other) { return other.graphic == graphic; });
}

template <class Sight, class Sights>
auto FindAlike(const Sight& sight, Sights& among) {
    return std::ranges::find_if(among, [&sight](const Sight& other) {
        return (other.place - sight.place).Length() < kNear && other.kind == sight.kind;
    });
}

}  // namespace

Eye::Eye() {
    using Engine::Runtime;
    [[maybe_unused]] static const bool isInFrame = [] {
        Runtime::Instance().AddStep(Runtime::Phase::Draw, [] {
            if (openEye) openEye->Look();
        });
        return true;
    }();
    openEye = this;
}

Eye::~Eye() { openEye = nullptr; }

void Eye::Look() {
    before_ = std::exchange(now_, {});
    const float darknessBefore = std::exchange(darkness_, 0);
    for (const Engine::Transform* root : Engine::SceneObject::Roots()) Visit(*root, 1);
    CompareCurtain(darknessBefore);
    if (darkness_ < kClosed) return CompareSights();
    now_.clear();
    gone_.clear();
}

void Eye::Visit(const Engine::Transform& transform, float opacity) {
    const Engine::SceneObject& object = *transform.gameObject;
    if (!object.IsActiveSelf()) return;
    if (const auto* canvas = object.GetComponent<Engine::Canvas>(); canvas && !canvas->IsEnabled()) return;
    if (const auto* group = object.GetComponent<Engine::CanvasGroup>(); group && group->IsEnabled())
        opacity = group->alpha * (group->ignoresParentGroups ? 1 : opacity);
    if (auto* graphic = object.GetComponent<Graphic>(); graphic && graphic->IsEnabled()) See(*graphic, opacity);
    for (const Engine::Transform* child : transform.Children()) Visit(*child, opacity);
}

void Eye::See(Graphic& graphic, float opacity) {
    opacity *= graphic.GetColor().a * graphic.Tint().a;
    const auto* text = dynamic_cast<const Engine::Text*>(&graphic);
    if (opacity <= 0 || (text && text->GetText().empty())) return;
    const std::string kind = KindOf(graphic);
    const Engine::Vector2 size = graphic.transform->Size();
    if (!kind.empty()) {
        now_.push_back({&graphic, kind, Engine::EventSystem::ScreenPoint(*graphic.gameObject), opacity});
    } else if (size.x >= Engine::Canvas::kWidth && size.y >= Engine::Canvas::kHeight &&
               NameAbove(graphic) != "stage") {  // whose ground goes with it
        darkness_ += (1 - darkness_) * opacity;
    }
}

void Eye::CompareCurtain(float before) {
    const double time = Time::UnscaledNow();
    std::erase_if(darknesses_, [time](const auto& past) { return time - past.first > kFlash; });
    const bool isOpening = darknesses_.empty() && darkness_ > 0 && darkness_ <= before;
    if (darkness_ > kClosed || isOpening) return darknesses_.clear();
    darknesses_.emplace_back(time, darkness_);
    if (darkness_ != before) return;  // it may be closing for another screen
    float lightest = darkness_;
    for (const auto& [_, past] : std::views::reverse(darknesses_)) {
        lightest = std::min(lightest, past);
        if (std::min({past, darkness_, kDialog}) - lightest < kLift) continue;
        Report("The curtain lifts for a moment");
        return darknesses_.clear();
    }
}

void Eye::CompareSights() {
    const double time = Time::UnscaledNow();
    std::erase_if(gone_, [time](const Sight& gone) { return time - gone.since > kWhile; });
    for (const Sight& was : before_) {
        if (!was.graphic || FindSame(was.graphic, now_) == now_.end()) LeavePlace(was);
    }
    for (Sight& sight : now_) {
        if (const auto same = FindSame(sight.graphic, before_); same != before_.end()) {
            sight.since = same->since;
            sight.blink = same->blink;
        } else if (sight.since < 0) {
            TakePlace(sight);
        }
        if (!sight.blink.empty() && time - sight.since > kWhile) Report(std::exchange(sight.blink, ""));
    }
}

// To another one like it, or to nobody.
void Eye::LeavePlace(const Sight& was) {
    const double time = Time::UnscaledNow();
    if (const auto heir = FindAlike(was, now_); heir != now_.end()) {
        heir->since = was.since;
    } else if (time - was.since > kWhile && was.opacity > kClear) {
        gone_.push_back(was);
        gone_.back().since = time;
    }
}

void Eye::TakePlace(Sight& sight) {
    sight.since = Time::UnscaledNow();
    const auto gone = FindAlike(sight, gone_);
    if (gone == gone_.end()) return;
    if (sight.opacity > gone->opacity * kSudden) {
        std::ostringstream blink;
        blink << "Gone for " << sight.since - gone->since << " s, then back: " << Describe(*sight.graphic);
        sight.blink = blink.str();
    }
    gone_.erase(gone);
}
