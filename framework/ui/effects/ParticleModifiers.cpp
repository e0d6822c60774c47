/*
 * Rewrites the particles of a system once a frame to aim, bounce, attract, place, turn or warp
 * them. OnLateFrame reads the particles into a buffer, lets the subclass's Modify change the first
 * `count` of them, and writes them back; it checks m_System first, so Modify can count on it. Some
 * modifiers build on the particles' present values and add up frame by frame, others set the place
 * anew. Apart from these, Utility scales the settings of the systems in a whole tree of
 * transforms.
 */
#include "framework/ui/effects/ParticleModifiers.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <random>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace ZLKIT::Art::Particle {

using Engine::ParticleSystem;
using Engine::ParticleValue;
using Engine::Quaternion;
using Engine::Transform;
using Engine::Vector3;

namespace {

constexpr float kPi = 3.1415927f;
constexpr float kSmallestStep = 0.0001f;  // of a grid; smaller ones count as none

std::mt19937& Chance() {
    static std::mt19937 chance(static_cast<uint32_t>(std::chrono::steady_clock::now().time_since_epoch().count()));
    return chance;
}

float ChanceBetween(float min, float max) {
    return min + (max - min) * static_cast<float>(Chance()()) / static_cast<float>(std::mt19937::max());
}

// The rotation that turns the z axis onto `way`, the y axis staying upright as far as it can.
Quaternion Look(const Vector3& way) {
    const Vector3 to = way.Normalised();
    if (to == Vector3()) return {};
    // Rounding can push to.y just past 1, where asin has no result; hence the clamp. The way (1,
    // 0, 0) gives a pitch of 0 and a turn of 90 degrees about y.
    return Quaternion::FromDegrees(Vector3{-std::asin(std::clamp(to.y, -1.f, 1.f)), std::atan2(to.x, to.z), 0} /
                                   Engine::kDegreesToRadians);
}

// No rotation about an axis without a direction.
Quaternion TurnAbout(const Vector3& axis, float degrees) {
    const Vector3 way = axis.Normalised();
    if (way == Vector3()) return {};
    // A quaternion holds half the angle: 90 degrees give the sine and cosine of 45.
    const float half = degrees * Engine::kDegreesToRadians / 2;
    const Vector3 part = way * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

// `n` must have length 1. (1, -1, 0) on a floor with n (0, 1, 0) becomes (1, 1, 0).
Vector3 GetReflectionVector(const Vector3& a, const Vector3& n) { return a - n * (2 * Dot(a, n)); }

// A point of the world as the system's particles see it.
Vector3 PointFor(const Transform& system, const Vector3& world, bool isLocal) {
    return isLocal ? system.ToLocalPoint(world) : world;
}

}  // namespace

void Modifier::InitializeIfNeeded() {
    if (!m_System) m_System = GetComponent<ParticleSystem>();
    // Sized once: a later change of maxParticles has no effect while the buffer is not empty. The
    // max keeps a negative number from becoming a huge size.
    if (m_System && m_Particles.empty()) m_Particles.resize(std::max(m_System->main.maxParticles, 0));
}

// Needs m_System. A system without a duration counts as finished.
float Modifier::Progress() const {
    return m_System->main.duration > 0 ? m_System->PlaybackTime() / m_System->main.duration : 1;
}

void Modifier::OnLateFrame() {
    InitializeIfNeeded();
    if (!m_System || (RestsAtEnd() && m_System->PlaybackTime() == m_System->main.duration)) return;
    const size_t count = m_System->GetParticles(m_Particles);
    Modify(count);
    m_System->SetParticles(m_Particles, count);
}

void AimToVelocity::Modify(size_t count) {
    const float twist = m_System->PlaybackTime() * twistRotateAngle;
    for (size_t i = 0; i < count; ++i) {
        const Vector3& way = m_Particles[i].velocity;
        // The right factor acts first: look along the way, then twist about it.
        m_Particles[i].rotation = (TurnAbout(way, twist) * Look(way)).ToDegrees();
    }
}

void BounceInSphere::Modify(size_t count) {
    const Vector3 centre = transform->Position();
    for (size_t i = 0; i < count; ++i) {
        // Measured from the centre, so groundLevel counts from this object's height, not from the
        // world's zero. Ground and sphere can both act in one frame, one after the other.
        Vector3 place = m_Particles[i].position - centre, &velocity = m_Particles[i].velocity;
        const auto bounce = [&velocity](const Vector3& wall) {
            velocity = GetReflectionVector(velocity.Normalised(), wall) * velocity.Length();
        };
        if (bounceOnGround && place.y < groundLevel) {
            place.y = groundLevel;
            bounce({0, 1, 0});
        }
        if (place.Length() > bounceRadius) {
            place = place.Normalised() * bounceRadius;
            bounce(place.Normalised());
        }
        m_Particles[i].position = place + centre;
    }
}

void MagnetToTarget::Modify(size_t count) {
    const Vector3 goal = target ? target->Position() : Vector3();
    const float power = magnetPowerCurve(Progress()) * magnetPowerScale * Engine::Time::Delta();
    const float maxSpeed = maxSpeedCurve(Progress()) * maxSpeedScale;
    for (size_t i = 0; i < count; ++i) {
        Vector3& velocity = m_Particles[i].velocity;
        velocity += (goal - m_Particles[i].position).Normalised() * power;
        // The cap shortens the velocity but keeps its direction.
        if (velocity.Length() > maxSpeed) velocity = velocity.Normalised() * maxSpeed;
    }
}

void PlaceToGrid::Reset() {
    // An emptied list is what makes InitializeIfNeeded build it again, so that changed fields take
    // effect.
    m_Particles.clear();
    m_PosList.clear();
    InitializeIfNeeded();
}

void PlaceToGrid::InitializeIfNeeded() {
    Modifier::InitializeIfNeeded();
    if (!m_System || !m_PosList.empty()) return;
    // From 0 to 10 in steps of 3 there are three places: 0, 3 and 6. At least one along each axis
    // keeps the list from being empty, which Modify needs for its remainder.
    const auto cells = [](float from, float to, float step) {
        return step > kSmallestStep ? static_cast<int>(std::max(1.f, std::abs(to - from) / step)) : 1;
    };
    // Moves line after line by part of a step, starting over at a whole one: step 2 and part 0.5
    // give 0, 1, 0, 1, like bricks.
    const auto shift = [this](const Vector3& offset, int line) {
        const auto along = [line](float step, float part) {
            const float way = step * part * static_cast<float>(line);
            return step > kSmallestStep ? std::fmod(way, step) : way;
        };
        return Vector3{along(step.x, offset.x), along(step.y, offset.y), along(step.z, offset.z)};
    };
    const bool isInWorld = m_System->main.simulationSpace == ParticleSystem::Space::World;
    // Read once, when the grid is built; later turns of the object do not reach it.
    const Quaternion rotation = isInWorld ? transform->Rotation() : Quaternion();
    const int nx = cells(min.x, max.x, step.x), ny = cells(min.y, max.y, step.y), nz = cells(min.z, max.z, step.z);
    for (int i = 0; i < nx; ++i) {
        for (int j = 0; j < ny; ++j) {
            for (int k = 0; k < nz; ++k) {
                const Vector3 cell(static_cast<float>(i), static_cast<float>(j), static_cast<float>(k));
                const Vector3 place = min + Scale(step, cell);
                m_PosList.push_back(rotation *
                                    (place + shift(stepOffsetX, i) + shift(stepOffsetY, j) + shift(stepOffsetZ, k)));
            }
        }
    }
    if (random) std::shuffle(m_PosList.begin(), m_PosList.end(), Chance());
}

void PlaceToGrid::Modify(size_t count) {
    for (size_t i = 0; i < count; ++i) {
        // The seed picks the same place each frame while seed and list stay the same. In 64 bits
        // even the lowest negative number has an absolute value. With 10 places, a seed of -13
        // takes number 3.
        const int64_t seed = static_cast<int32_t>(m_Particles[i].randomSeed);
        m_Particles[i].position = m_PosList[std::abs(seed) % m_PosList.size()];
    }
}

void PlaceToSphere::Modify(size_t count) {
    const auto most = static_cast<float>(std::max(m_System->main.maxParticles, 1));
    for (size_t i = 0; i < count; ++i) {
        // The index decides, not the particle: the places run from pole to pole in a spiral of
        // thetaScale turns. With an offset of 0.1, phi runs from 0.1 to 0.9 of pi as the curve
        // goes from 0 to 1.
        const float place = particleDensity(static_cast<float>(i) / most);
        const float phi = kPi * (minimumRadiusOffset + place * (1 - 2 * minimumRadiusOffset));
        const float theta = 2 * kPi * place * thetaScale;
        m_Particles[i].position =
            Vector3{std::sin(phi) * std::sin(theta), std::cos(phi), std::sin(phi) * std::cos(theta)} * radius;
    }
}

void Tornado::Modify(size_t count) {
    const Transform* middle = tornadoCenter ? tornadoCenter.Get() : transform;
    const Vector3 centre = PointFor(*transform, middle->Position(), IsLocal());
    const Vector3 axis = IsLocal() ? transform->Rotation().Inverse() * rotateVector : rotateVector;
    for (size_t i = 0; i < count; ++i) {
        Engine::Particle& particle = m_Particles[i];
        // The vector's parts are taken as degrees about each axis, so a longer rotateVector turns
        // faster.
        const Quaternion turn =
            Quaternion::FromDegrees(axis * (velocity(particle.Age()) * velocityScale * Engine::Time::Delta()));
        particle.position = turn * (particle.position - centre) + centre;
        // Without turning the velocity too, particles would leave the circle along their old
        // course.
        particle.velocity = turn * particle.velocity;
    }
}

void TransferTransformToOtherObject::Modify(size_t count) {
    for (size_t i = 0; i < transforms.size(); ++i) {
        Transform* follower = transforms[i];
        if (!follower) continue;
        // With five followers and three particles, the last two are switched off and skipped
        // before a stale entry is read.
        follower->gameObject->SetActive(i < count);
        if (i >= count) continue;
        const Engine::Particle& particle = m_Particles[i];
        if (transferPosition) follower->SetPosition(particle.position);
        if (transferRotation) follower->SetRotation(Quaternion::FromDegrees(particle.rotation));
        if (transferScale) follower->SetLocalScale(Vector3{1, 1, 1} * m_System->CurrentSize(particle));
        if (!transferColor) continue;
        if (auto* renderer = follower->gameObject->GetComponent<Engine::Renderer>()) {
            renderer->OwnMaterial().SetColor("_Color", m_System->CurrentColor(particle));
        }
    }
}

void TweenToTarget::Modify(size_t count) {
    const Transform* to = target ? target.Get() : transform;
    const Vector3 goal = PointFor(*transform, to->Position(), IsLocal());
    for (size_t i = 0; i < count; ++i) {
        Engine::Particle& particle = m_Particles[i];
        // Starts from the present position, so it adds up: a curve worth 0.1 leaves a resting
        // particle 0.9 of the distance, then 0.81.
        particle.position =
            Engine::Lerp(particle.position + particle.velocity * accelScale, goal, lerpCurve(particle.Age()));
    }
}

void WarpToSide::Modify(size_t count) {
    nextWarpDirection.resize(m_Particles.size());
    for (size_t i = 0; i < count; ++i) {
        // A higher frequency makes warps rarer: at 0.9 about one particle in ten moves in a frame,
        // at 1 none does.
        if (ChanceBetween(0, 1) <= frequency) continue;
        const Vector3& way = m_Particles[i].velocity;
        const Quaternion look = way.Length() > 0.001f ? Look(way) : Quaternion();
        const Quaternion turn = TurnAbout(way, ChanceBetween(twistAngleMin, twistAngleMax)) * look;
        const float side = nextWarpDirection[i] ? -1.f : 1.f;
        m_Particles[i].position +=
            turn * Vector3{warpVector.x * side, warpVector.y * side, warpVector.z} * warpDistance;
        // The flag belongs to the index. At the next warp x and y change sign, while z keeps its
        // own.
        nextWarpDirection[i] = !nextWarpDirection[i];
    }
}

void Utility::ScaleParticle(Transform& trans, float scale, bool scaleTransform) {
    ScaleParticleNode(trans, scale, scaleTransform);
    for (Transform* child : trans.Children()) ScaleParticle(*child, scale, scaleTransform);
}

void Utility::ScaleParticleNode(Transform& trans, float scale, bool scaleTransform) {
    if (scaleTransform) trans.SetLocalPosition(trans.LocalPosition() * scale);
    auto* system = trans.gameObject->GetComponent<ParticleSystem>();
    if (!system) return;
    ParticleSystem::Main& main = system->main;
    const auto grow = [scale](ParticleValue& value) { value = ScaleCurve(value, scale); };
    const auto growAxes = [scale](ParticleSystem::Axes& axes) {
        for (float* factor : {&axes.xMultiplier, &axes.yMultiplier, &axes.zMultiplier}) *factor *= scale;
    };
    grow(main.gravityModifier);
    if (main.scalingMode == ParticleSystem::ScalingMode::Local) system->shape.scale = system->shape.scale * scale;
    // In Hierarchy mode sizes and start speeds stay as they are; gravity and the speed limit are
    // scaled in every mode.
    if (main.scalingMode != ParticleSystem::ScalingMode::Hierarchy) {
        if (main.hasSizeByAxis) {
            for (ParticleValue* size : {&main.startSizeX, &main.startSizeY, &main.startSizeZ}) grow(*size);
        } else {
            grow(main.startSize);
        }
        growAxes(system->velocityOverLifetime);
        growAxes(system->forceOverLifetime);
        grow(main.startSpeed);
        system->noise.strengthMultiplier *= scale;
        // Noise twice as wide needs half the frequency. A scale of 0 leaves it alone, as it cannot
        // divide.
        if (scale != 0) system->noise.frequency /= scale;
    }
    system->limitVelocity.limitMultiplier *= scale;
}

ParticleValue Utility::ScaleCurve(ParticleValue curve, float scale) {
    switch (curve.mode) {
        // Both numbers grow: constantMin 2 and constant 4 at scale 3 become 6 and 12. In the
        // default case only the multiplier changes.
        case ParticleValue::Mode::TwoConstants:
            curve.constantMin *= scale;
            [[fallthrough]];
        case ParticleValue::Mode::Constant:
            curve.constant *= scale;
            break;
        default:
            curve.multiplier *= scale;
    }
    return curve;
}

}  // namespace ZLKIT::Art::Particle

REGISTER_COMPONENT(ZLKIT::Art::Particle::AimToVelocity)
REGISTER_COMPONENT(ZLKIT::Art::Particle::BounceInSphere)
REGISTER_COMPONENT(ZLKIT::Art::Particle::MagnetToTarget)
REGISTER_COMPONENT(ZLKIT::Art::Particle::PlaceToGrid)
REGISTER_COMPONENT(ZLKIT::Art::Particle::PlaceToSphere)
REGISTER_COMPONENT(ZLKIT::Art::Particle::Tornado)
REGISTER_COMPONENT(ZLKIT::Art::Particle::TransferTransformToOtherObject)
REGISTER_COMPONENT(ZLKIT::Art::Particle::TweenToTarget)
REGISTER_COMPONENT(ZLKIT::Art::Particle::WarpToSide)
