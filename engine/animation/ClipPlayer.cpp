/*
 * Turns each tween of a clip into a track when the clip starts: the object is looked up, the place
 * of the value is found and both end values are settled. From then on a step maps the time to a
 * progress from 0 to 1, eases it, blends between the end values and writes the result. Tracks
 * point into the clip's tweens, so they are valid only while the clip is held here. Events run
 * apart from the tracks, with a cursor of their own that moves once the values have been written.
 */
#include "engine/animation/ClipPlayer.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"

namespace Engine {

// The order must match kPropertyNames, because Bind casts an index in that table to a Property:
// "size" stands at 6, as Size does. Field comes last, since it has no entry there and covers the
// remaining names.
enum class ClipPlayer::Property : uint8_t {
    Position,
    X,
    Y,
    Z,
    Scale,
    Rotation,
    Size,
    Alpha,
    Color,
    Fill,
    Active,
    Sprite,
    Field,
};

namespace {

constexpr std::array<const char*, 12> kPropertyNames = {"position", "x",     "y",     "z",    "scale",  "rotation",
                                                        "size",     "alpha", "color", "fill", "active", "sprite"};

// How many numbers a field consists of; 0 when it is nothing that can be animated.
size_t PartsOf(const TypeInfo& type) {
    switch (type.kind) {
        case TypeKind::Bool:
        case TypeKind::Integer:
        case TypeKind::Float:
        case TypeKind::Enum:
            return 1;
        case TypeKind::Record: {
            const auto& fields = type.record().Fields();
            // Read and Write copy a record as a plain array of floats, so one field of another
            // type rules it out. Four is the limit because a track's values are arrays of four. A
            // record without fields yields 0 and thus can't be animated either.
            const auto isFloat = [](const auto& field) {
                return field.type->kind == TypeKind::Float && field.type->size == 4;
            };
            return fields.size() <= 4 && std::all_of(fields.begin(), fields.end(), isFloat) ? fields.size() : 0;
        }
        default:
            return 0;
    }
}

float ReadNumber(const TypeInfo& type, const void* field) {
    if (type.kind == TypeKind::Bool) return *static_cast<const bool*>(field) ? 1.f : 0.f;
    if (type.kind == TypeKind::Float) {
        return type.size == 4 ? *static_cast<const float*>(field)
                              : static_cast<float>(*static_cast<const double*>(field));
    }
    // Only as many bytes as the field has are copied; on a little-endian machine they land at the
    // low end and the rest stays zero.
    uint64_t bits = 0;
    std::memcpy(&bits, field, type.size);
    if (!type.isSigned) return static_cast<float>(bits);
    // Carries the sign up to 64 bits: a one-byte -1 reads as 255, is shifted left by 56 and comes
    // back as -1.
    const int unused = 64 - type.size * 8;
    return static_cast<float>(static_cast<int64_t>(bits << unused) >> unused);
}

void WriteNumber(const TypeInfo& type, void* field, float value) {
    if (type.kind == TypeKind::Bool) {
        *static_cast<bool*>(field) = value >= 0.5f;
    } else if (type.kind == TypeKind::Float) {
        if (type.size == 4) {
            *static_cast<float*>(field) = value;
        } else {
            *static_cast<double*>(field) = value;
        }
    } else {
        // Rounds to the nearest whole number, halves away from zero, so an integer going from 0 to
        // 3 shows 2 from 1.5 on.
        const int64_t whole = std::llround(value);
        std::memcpy(field, &whole, type.size);
    }
}

// Artists place rectangles by their anchors, other things by their parents' origins.
Vector3 PositionOf(const Transform& place) {
    const Vector3 local = place.LocalPosition();
    if (!place.IsRect()) return local;
    const Vector2 anchored = place.AnchoredPosition();
    return {anchored.x, anchored.y, local.z};
}

// The counterpart of PositionOf: what one reads, the other must write in the same terms, or a
// tween that starts from the present value would jump.
void MoveTo(Transform& place, const Vector3& position) {
    if (!place.IsRect()) {
        place.SetLocalPosition(position);
        return;
    }
    place.SetAnchoredPosition(position);
    // Read again after the anchored position was set, so that the new x and y are kept while z
    // changes.
    const Vector3 local = place.LocalPosition();
    if (local.z != position.z) place.SetLocalPosition({local.x, local.y, position.z});
}

}  // namespace

// Replaces whatever was playing and may be called from an event handler, in the middle of Step.
void ClipPlayer::Start(std::shared_ptr<const AnimationClip> clip, SceneObject& root, float time) {
    clip_ = std::move(clip);
    length_ = clip_->Length();
    time_ = time;
    // Nothing is due before the first step. This also ends the loop in Step when a handler starts
    // a clip: NextEvent then finds no event of the new one yet.
    arrivedAt_ = -1;
    roundStart_ = 0;
    // With the index at -1, an event at exactly `time` still counts as ahead. Started at 0.5, the
    // clip reports an event at 0.5 but none at 0.3.
    lastEventTime_ = time;
    lastEvent_ = -1;
    tracks_.clear();
    for (const AnimationTween& tween : clip_->tweens) Bind(tween, root);
    // Shows the first values at once instead of leaving the old ones until the next step.
    Apply();
}

// A tween whose object or field isn't found is logged and dropped; the others play on.
void ClipPlayer::Bind(const AnimationTween& tween, SceneObject& root) {
    Transform* place = tween.target.empty() ? root.transform : root.transform->Find(tween.target);
    if (!place) {
        Log::Warning("An animation moves \"" + tween.target + "\", which is not there", &root);
        return;
    }
    Track track{&tween, Property::Field, place->gameObject};
    const auto known = std::find(kPropertyNames.begin(), kPropertyNames.end(), tween.property);
    if (known != kPropertyNames.end()) track.property = static_cast<Property>(known - kPropertyNames.begin());

    SceneObject& target = *track.target;
    switch (track.property) {
        case Property::Position:
        case Property::Scale:
        case Property::Rotation:
            track.parts = 3;
            break;
        case Property::Size:
            track.parts = 2;
            break;
        // An existing group wins. Without one, a graphic that has no children fades through its
        // own colour, and in the remaining cases a group is added.
        case Property::Alpha: {
            auto* group = target.GetComponent<CanvasGroup>();
            auto* graphic = target.GetComponent<Graphic>();
            if (!group && graphic && target.transform->ChildCount() == 0) {
                track.component = graphic;
            } else {
                track.component = group ? group : target.AddComponent<CanvasGroup>();
            }
            break;
        }
        // With neither a graphic nor a renderer the component stays empty, and Write then changes
        // nothing.
        case Property::Color:
            track.parts = 4;
            track.component = target.GetComponent<Graphic>();
            if (!track.component) track.component = target.GetComponent<Renderer>();
            break;
        case Property::Fill:
        case Property::Sprite:
            track.component = target.GetComponent<Image>();
            break;
        case Property::Field:
            if (!BindField(track)) {
                Log::Warning("An animation changes \"" + tween.property + "\", which is not there", &target);
                return;
            }
            break;
        default:
            break;
    }
    // One number serves all parts, except for a rotation, where it is the angle about z: {2}
    // scales by 2, 2, 2, but {90} turns z and leaves x and y. A shorter list leaves the parts
    // behind it alone, and surplus numbers are ignored.
    const auto take = [&track](const std::vector<float>& values, std::array<float, 4>& parts) {
        if (values.size() == 1 && track.property == Property::Rotation) {
            parts[2] = values[0];
            return;
        }
        for (size_t i = 0; i < track.parts; ++i) {
            if (values.size() == 1) parts[i] = values[0];
            if (i < values.size()) parts[i] = values[i];
        }
    };
    // What a tween does not mention stays as it is.
    Read(track, track.to);
    // Must come before `to` is overwritten, as both ends start out from the value found on the
    // object.
    track.from = track.to;
    take(tween.to, track.to);
    take(tween.from, track.from);
    // Without `from`, the value read here is provisional. Apply reads it again when the tween
    // begins, since an earlier tween may have changed it by then.
    track.knowsFrom = !tween.from.empty();
    tracks_.push_back(std::move(track));
}

// Splits at the last dot: "Image.fillAmount" looks for the field fillAmount in a component
// registered as Image. The first component of that name decides, even if another follows. A name
// without a dot fails, which is how a misspelt property ends in Bind's warning.
bool ClipPlayer::BindField(Track& track) {
    const std::string& name = track.tween->property;
    const size_t dot = name.rfind('.');
    if (dot == std::string::npos) return false;
    for (const auto& component : track.target->Components()) {
        const ClassInfo* info = ClassRegistry::Of(*component);
        if (!info || !info->fields || std::string_view(name).substr(0, dot) != info->name) continue;
        const RecordInfo::Field* field = info->fields().Find(name.substr(dot + 1));
        if (!field || PartsOf(*field->type) == 0) return false;
        track.component = component.get();
        track.type = field->type;
        // The cast yields the start of the complete object, whatever base class the component is
        // seen through.
        track.field = field->In(dynamic_cast<void*>(component.get()));
        track.parts = PartsOf(*field->type);
        return true;
    }
    return false;
}

void ClipPlayer::Apply() {
    // A looping clip of 2 seconds is at 0.5 when the time is 4.5. Without the test for the length,
    // fmod by zero would give NaN.
    const float now = clip_->loops && length_ > 0 ? std::fmod(time_, length_) : time_;
    // By index, and as long as this clip plays: what is written may switch objects off, this one's among them.
    const AnimationClip* playing = clip_.get();
    for (size_t i = 0; i < tracks_.size() && clip_.get() == playing; ++i) {
        Track& track = tracks_[i];
        const AnimationTween& tween = *track.tween;
        if (now < tween.start) {
            track.isDone = false;  // a new round
            continue;
        }
        // A finished tween lets go of its value, so later tweens and other code can set it. In a
        // loop this can't be relied on: a tween that starts at 0 never sees a time before its
        // start, so its flag would not be cleared.
        if (track.isDone && !clip_->loops) continue;
        if (!track.target) continue;
        // Read once per clip, not once per round, so a loop repeats from the same value.
        if (!track.knowsFrom) {
            Read(track, track.from);
            if (track.property == Property::Rotation) {
                for (size_t axis = 0; axis < 3; ++axis) {  // the short way round
                    // From 350 to 10 the difference is 340, which rounds to one turn; from becomes
                    // -10 and the object turns by 20. Angles written in `from` skip this and may
                    // go round in full.
                    track.from[axis] -= std::round((track.from[axis] - track.to[axis]) / 360) * 360;
                }
            }
            track.knowsFrom = true;
        }
        const bool isSwitch = track.property == Property::Active;  // nothing lies between on and off
        // An open tween that starts at 0.5 in a clip of 2 seconds lasts 1.5. A length of zero or
        // less puts k at 1 immediately.
        const float length = isSwitch ? 0 : tween.length >= 0 ? tween.length : length_ - tween.start;
        const float k = length > 0 ? std::min((now - tween.start) / length, 1.f) : 1.f;
        track.isDone = k >= 1;
        // The result may leave 0..1, as with Back or a curve that swings wide; the blend below
        // then goes past its ends: 10 to 20 at 1.1 gives 21.
        const float eased = tween.curve.IsEmpty() ? Ease(tween.easing, k) : tween.curve.Evaluate(k);
        if (track.property == Property::Sprite) {
            auto* image = static_cast<Image*>(track.component.Get());
            const size_t count = tween.sprites.size();
            if (image && count > 0) {
                // Four sprites at 0.6 give 2.4 and so index 2; at 1 the product is 4 and is capped
                // to 3. Negative values are raised to 0 first, because converting them to an
                // unsigned number is undefined.
                image->SetSprite(tween.sprites[std::min(static_cast<size_t>(std::max(eased, 0.f) * count), count - 1)]);
            }
            continue;
        }
        std::array<float, 4> value{};
        for (size_t part = 0; part < track.parts; ++part) {
            value[part] = track.from[part] + (track.to[part] - track.from[part]) * eased;
        }
        Write(track, value);
    }
}

// Fills only the parts that the property has and leaves the rest as passed in. When the component
// is gone, most numbers stay untouched, while a colour falls back to the default one.
void ClipPlayer::Read(const Track& track, std::array<float, 4>& value) {
    const Transform& place = *track.target->transform;
    const auto setAll = [&value](const Vector3& v) { value = {v.x, v.y, v.z, 0}; };
    switch (track.property) {
        case Property::Position:
            setAll(PositionOf(place));
            break;
        case Property::X:
            value[0] = PositionOf(place).x;
            break;
        case Property::Y:
            value[0] = PositionOf(place).y;
            break;
        case Property::Z:
            value[0] = PositionOf(place).z;
            break;
        case Property::Scale:
            setAll(place.LocalScale());
            break;
        case Property::Rotation:
            setAll(place.LocalAngles());
            break;
        case Property::Size:
            setAll(place.SizeDelta());
            break;
        case Property::Active:
            value[0] = track.target->IsActiveSelf() ? 1.f : 0.f;
            break;
        case Property::Alpha:
            // Bind may have stored either kind here, so the type is asked for again.
            if (auto* group = dynamic_cast<CanvasGroup*>(track.component.Get())) {
                value[0] = group->alpha;
            } else if (auto* graphic = dynamic_cast<Graphic*>(track.component.Get())) {
                value[0] = graphic->GetColor().a;
            }
            break;
        case Property::Color: {
            Color color;
            if (auto* graphic = dynamic_cast<Graphic*>(track.component.Get())) {
                color = graphic->GetColor();
            } else if (auto* renderer = dynamic_cast<Renderer*>(track.component.Get())) {
                color = renderer->OwnMaterial().GetColor("_Color");
            }
            value = {color.r, color.g, color.b, color.a};
            break;
        }
        case Property::Fill:
            if (auto* image = static_cast<Image*>(track.component.Get())) value[0] = image->FillAmount();
            break;
        case Property::Sprite:
            break;
        case Property::Field:
            // `field` is a bare pointer into the component, so the component is tested before it
            // is followed.
            if (!track.component) break;
            if (track.type->kind != TypeKind::Record) {
                value[0] = ReadNumber(*track.type, track.field);
            } else {
                std::copy_n(static_cast<const float*>(track.field), track.parts, value.begin());
            }
            break;
    }
}

void ClipPlayer::Write(const Track& track, const std::array<float, 4>& value) {
    Transform& place = *track.target->transform;
    const Vector3 all{value[0], value[1], value[2]};
    switch (track.property) {
        case Property::Position:
            MoveTo(place, all);
            break;
        case Property::X:
            // The other two coordinates are read back and written unchanged, so that separate
            // tweens for x and y can run side by side.
            MoveTo(place, {value[0], PositionOf(place).y, PositionOf(place).z});
            break;
        case Property::Y:
            MoveTo(place, {PositionOf(place).x, value[0], PositionOf(place).z});
            break;
        case Property::Z:
            MoveTo(place, {PositionOf(place).x, PositionOf(place).y, value[0]});
            break;
        case Property::Scale:
            place.SetLocalScale(all);
            break;
        case Property::Rotation:
            place.SetLocalAngles(all);
            break;
        case Property::Size:
            place.SetSizeDelta(all);
            break;
        case Property::Active:
            // Since a switch has no length, Apply passes the `to` value as soon as the start is
            // reached.
            track.target->SetActive(value[0] >= 0.5f);
            break;
        case Property::Alpha:
            if (auto* group = dynamic_cast<CanvasGroup*>(track.component.Get())) {
                group->alpha = value[0];
            } else if (auto* graphic = dynamic_cast<Graphic*>(track.component.Get())) {
                graphic->SetAlpha(value[0]);
            }
            break;
        case Property::Color: {
            const Color color{value[0], value[1], value[2], value[3]};
            if (auto* graphic = dynamic_cast<Graphic*>(track.component.Get())) {
                graphic->SetColor(color);
            } else if (auto* renderer = dynamic_cast<Renderer*>(track.component.Get())) {
                renderer->OwnMaterial().SetColor("_Color", color);
            }
            break;
        }
        case Property::Fill:
            if (auto* image = static_cast<Image*>(track.component.Get())) image->SetFillAmount(value[0]);
            break;
        case Property::Sprite:
            break;
        case Property::Field: {
            Component* component = track.component;
            if (!component) break;
            if (track.type->kind != TypeKind::Record) {
                WriteNumber(*track.type, track.field, value[0]);
            } else {
                std::copy_n(value.begin(), track.parts, static_cast<float*>(track.field));
            }
            // The fields were written directly, past any setter, so the component is told
            // afterwards.
            component->OnFieldsSet();
            break;
        }
    }
}

// Hands out one event per call and null when none is due. The list needn't be sorted: each call
// searches it for the earliest event behind the cursor, which is a time and an index. Stopping the
// clip in a handler ends the search.
const AnimationEvent* ClipPlayer::NextEvent() {
    while (clip_) {
        // Not wrapped like the time in Apply: it may exceed the length, so the rest of the old
        // round is reported first. With a length of 1, a step from 0.8 to 1.3 reports an event at
        // 0.9, then moves the round on and finds one at 0.2.
        const float now = arrivedAt_ - roundStart_;
        const AnimationEvent* next = nullptr;
        ptrdiff_t nextIndex = 0;
        for (ptrdiff_t i = 0; i < std::ssize(clip_->events); ++i) {
            const AnimationEvent& event = clip_->events[i];
            const bool isBehindLast = event.time > lastEventTime_ || (event.time == lastEventTime_ && i > lastEvent_);
            // Among events of equal time the first one listed stays, and the index in the cursor
            // lets the next call go on to the second.
            if (!isBehindLast || event.time > now || (next && event.time >= next->time)) continue;
            next = &event;
            nextIndex = i;
        }
        if (next) {
            lastEventTime_ = next->time;
            lastEvent_ = nextIndex;
            return next;
        }
        // Without the test for the length, a looping clip of length 0 would never leave this loop.
        // At exactly the length a new round begins, in keeping with fmod.
        if (!clip_->loops || length_ <= 0 || now < length_) return nullptr;
        roundStart_ += length_;
        // Puts the cursor in front of an event at 0, so that it fires in the new round too.
        lastEventTime_ = 0;
        lastEvent_ = -1;
    }
    return nullptr;
}

}  // namespace Engine
