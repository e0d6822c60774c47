#include "engine/effects/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace Engine {

namespace {

constexpr float kGravity = 9.81f;
constexpr float kTwoPi = 2 * std::numbers::pi_v<float>;

// What each particle's seed decides, each on its own.
enum class Trait : uint32_t { Velocity = 1, Force, Limit, Noise, Size, Color, Rotation, Frame };

uint32_t Mix(uint32_t bits) {
    bits = (bits ^ (bits >> 16)) * 0x7feb352du;
    bits = (bits ^ (bits >> 15)) * 0x846ca68bu;
    return bits ^ (bits >> 16);
}

float ToChance(uint32_t bits) { return static_cast<float>(bits >> 8) / static_cast<float>(1 << 24); }

float ChanceOf(const Particle& particle, Trait trait) {
    return ToChance(Mix(particle.randomSeed + static_cast<uint32_t>(trait) * 0x9e3779b9u));
}

Vector3 Evaluate(const ParticleSystem::Axes& axes, float time, float chance) {
    if (!axes.isEnabled) return {};
    return {axes.x.Evaluate(time, chance) * axes.xMultiplier, axes.y.Evaluate(time, chance) * axes.yMultiplier,
            axes.z.Evaluate(time, chance) * axes.zMultiplier};
}

// A steady stream through space. Each part depends on the other directions only, so nothing gathers anywhere.
Vector3 StreamAt(const Vector3& place, float frequency, float time) {
    const Vector3 p = place * (frequency * kTwoPi);
    return {std::sin(p.y + time) + std::sin(p.z * 0.7f + 1.3f),
            std::sin(p.x + time * 0.9f) + std::sin(p.z * 1.1f + 4.1f),
            std::sin(p.x * 0.8f + 2.2f) + std::sin(p.y * 1.2f + time * 1.1f)};
}

}  // namespace

template <class Do>
void ParticleSystem::Each(bool withChildren, const Do& act) {
    if (!withChildren) return act(*this);
    for (ParticleSystem* system : gameObject->GetComponentsInChildren<ParticleSystem>()) act(*system);
}

void ParticleSystem::Play(bool withChildren) {
    Each(withChildren, [](ParticleSystem& system) { system.Start(); });
}

void ParticleSystem::Start() {
    if (!IsActive() || isEmitting_) return;
    random_ = randomSeed != 0 ? randomSeed : std::random_device()() | 1;
    time_ = unsent_ = 0;
    delay_ = main.startDelay.Evaluate(0, Chance());
    isPlaying_ = isEmitting_ = true;
}

void ParticleSystem::Stop(bool withChildren, bool clears) {
    Each(withChildren, [clears](ParticleSystem& system) {
        system.isEmitting_ = false;
        if (clears) system.particles_.clear();
        system.isPlaying_ &= !system.particles_.empty();
    });
}

void ParticleSystem::OnEnable() {
    OnFieldsSet();
    if (main.playsOnStart) Play(false);
}

void ParticleSystem::OnDisable() { Stop(false, true); }

void ParticleSystem::OnFieldsSet() {
    if (sprite && (!material || material->GetTexture("_MainTex") != sprite->texture)) {
        OwnMaterial().SetTexture("_MainTex", sprite->texture);
    }
}

void ParticleSystem::OnFrame() {
    if (!isPlaying_) return;
    Advance((main.usesUnscaledTime ? Time::UnscaledDelta() : Time::Delta()) * main.simulationSpeed);
}

void ParticleSystem::Advance(float seconds) {
    Move(seconds);
    const float waits = std::min(delay_, seconds);
    delay_ -= waits;
    seconds -= waits;
    const float duration = std::max(main.duration, 0.01f);
    while (isEmitting_ && seconds > 0) {
        const float step = std::min(seconds, duration - time_);
        seconds -= step;
        SendBetween(time_, time_ + step);
        time_ += step;
        if (time_ < duration) break;
        time_ = main.loops ? 0 : main.duration;
        isEmitting_ = main.loops;
    }
    isPlaying_ = isEmitting_ || !particles_.empty();
}

void ParticleSystem::SendBetween(float from, float to) {
    if (!emission.isEnabled) return;
    for (const Burst& burst : emission.bursts) {
        if (burst.time < from || burst.time >= to) continue;
        const float count = burst.count.Evaluate(Round(), Chance());
        for (int i = 0; i < static_cast<int>(count); ++i) Add(to - burst.time);
    }
    const float rate = emission.rateOverTime.Evaluate(Round(), Chance());
    if (rate <= 0) return;
    unsent_ += rate * (to - from);
    for (; unsent_ >= 1; --unsent_) Add((unsent_ - 1) / rate);
}

void ParticleSystem::Emit(int count) {
    while (count-- > 0) Add(0);
    isPlaying_ = isPlaying_ || !particles_.empty();
}

float ParticleSystem::Chance() {
    random_ += 0x9e3779b9u;
    return ToChance(Mix(random_));
}

void ParticleSystem::Add(float age) {
    if (std::ssize(particles_) >= main.maxParticles) return;
    const float round = Round();
    const auto draw = [&](const ParticleValue& value) { return value.Evaluate(round, Chance()); };

    Particle particle;
    particle.randomSeed = Mix(random_ + 0x51ed270bu);
    particle.startLifetime = draw(main.startLifetime);
    particle.remainingLifetime = particle.startLifetime - age;
    if (particle.remainingLifetime <= 0) return;
    const float size = draw(main.startSize);
    particle.startSize = {size, size, size};
    if (main.hasSizeByAxis) particle.startSize = {draw(main.startSizeX), draw(main.startSizeY), draw(main.startSizeZ)};
    particle.rotation.z = draw(main.startRotation);
    particle.startColor = main.startColor.Evaluate(round, Chance());

    // How far out, from the hollow core to the surface, and which way.
    const auto far = [&](float power) {
        const float hollow = std::pow(1 - std::clamp(shape.thickness, 0.f, 1.f), power);
        return std::pow(hollow + (1 - hollow) * Chance(), 1 / power);
    };
    const float turn = Chance() * kTwoPi;
    const Vector3 around{std::cos(turn), std::sin(turn)};
    Vector3 place, way{0, 0, 1};
    switch (shape.type) {
        case Shape::Type::Point:
        case Shape::Type::Sphere: {
            const float z = 2 * Chance() - 1;
            way = around * std::sqrt(1 - z * z) + Vector3{0, 0, z};
            if (shape.type == Shape::Type::Sphere) place = way * (shape.radius * far(3));
            break;
        }
        case Shape::Type::Circle:
            way = around;
            place = around * (shape.radius * far(2));
            break;
        case Shape::Type::Cone: {
            const float out = far(2);
            const float lean = shape.angle * kDegreesToRadians * out;
            place = around * (shape.radius * out);
            way = around * std::sin(lean) + Vector3{0, 0, std::cos(lean)};
            break;
        }
        case Shape::Type::Box:
            place = {Chance() - 0.5f, Chance() - 0.5f, Chance() - 0.5f};
            break;
        case Shape::Type::Line:
            place.x = (2 * Chance() - 1) * shape.radius;
            way = {0, 1, 0};
            break;
    }
    const Quaternion turned = Quaternion::FromDegrees(shape.rotation);
    place = turned * Scale(place, shape.scale) + shape.position;
    if (main.scalingMode == ScalingMode::Shape) place = Scale(place, transform->LocalScale());
    particle.position = place;
    particle.velocity = (turned * way) * draw(main.startSpeed);
    if (main.simulationSpace != Space::Local) {
        const Matrix toSimulation = SimulationToWorld().Inverse() * Placement();
        particle.position = toSimulation.Point(particle.position);
        particle.velocity = toSimulation.Direction(particle.velocity);
    }
    particle.position += particle.velocity * age;
    particles_.push_back(particle);
}

void ParticleSystem::Move(float seconds) {
    if (particles_.empty()) return;
    const float gravity = kGravity * main.gravityModifier.Evaluate(Round(), 0.5f);
    const Vector3 fall = gravity != 0 ? SimulationToWorld().Inverse().Direction({0, -gravity, 0}) : Vector3{};
    size_t living = 0;
    for (size_t i = 0; i < particles_.size(); ++i) {
        Particle particle = particles_[i];
        particle.remainingLifetime -= seconds;
        if (particle.remainingLifetime <= 0) continue;
        const float age = particle.Age();
        particle.velocity += (fall + Evaluate(forceOverLifetime, age, ChanceOf(particle, Trait::Force))) * seconds;
        const float speed = particle.velocity.Length();
        if (limitVelocity.isEnabled) {
            const float limit =
                limitVelocity.limit.Evaluate(age, ChanceOf(particle, Trait::Limit)) * limitVelocity.limitMultiplier;
            const float kept = std::pow(1 - std::clamp(limitVelocity.dampen, 0.f, 1.f), seconds * 30);
            if (speed > limit) particle.velocity = particle.velocity.Normalised() * (limit + (speed - limit) * kept);
        }
        Vector3 velocity = particle.velocity + Evaluate(velocityOverLifetime, age, ChanceOf(particle, Trait::Velocity));
        if (noise.isEnabled) {
            const float strength =
                noise.strength.Evaluate(age, ChanceOf(particle, Trait::Noise)) * noise.strengthMultiplier;
            velocity += StreamAt(particle.position, noise.frequency, time_ * noise.scrollSpeed) * (strength / 2);
        }
        particle.position += velocity * seconds;
        if (rotationOverLifetime.isEnabled) {
            particle.rotation.z +=
                rotationOverLifetime.speed.Evaluate(age, ChanceOf(particle, Trait::Rotation)) * seconds;
        }
        particles_[living++] = particle;
    }
    particles_.resize(living);
}

size_t ParticleSystem::GetParticles(std::vector<Particle>& buffer) const {
    const size_t count = std::min(buffer.size(), particles_.size());
    std::copy_n(particles_.begin(), count, buffer.begin());
    return count;
}

void ParticleSystem::SetParticles(const std::vector<Particle>& buffer, size_t count) {
    particles_.assign(buffer.begin(), buffer.begin() + static_cast<ptrdiff_t>(std::min(count, buffer.size())));
}

float ParticleSystem::CurrentSize(const Particle& particle) const {
    const float factor = sizeOverLifetime.isEnabled
                             ? sizeOverLifetime.size.Evaluate(particle.Age(), ChanceOf(particle, Trait::Size))
                             : 1;
    return particle.startSize.x * factor;
}

Color32 ParticleSystem::CurrentColor(const Particle& particle) const {
    if (!colorOverLifetime.isEnabled) return particle.startColor;
    return particle.startColor * colorOverLifetime.color.Evaluate(particle.Age(), ChanceOf(particle, Trait::Color));
}

Matrix ParticleSystem::Placement() const {
    if (main.scalingMode == ScalingMode::Hierarchy) return transform->ToWorld();
    const Vector3 scale = main.scalingMode == ScalingMode::Local ? transform->LocalScale() : Vector3{1, 1, 1};
    return Matrix::Place(transform->Position(), transform->Rotation(), scale);
}

Matrix ParticleSystem::SimulationToWorld() const {
    if (main.simulationSpace == Space::Local) return Placement();
    return main.simulationSpace == Space::Custom && main.customSpace ? main.customSpace->ToWorld() : Matrix{};
}

Rect ParticleSystem::FrameOf(const Particle& particle) const {
    const Rect whole = sprite ? sprite->Uv() : Rect{0, 0, 1, 1};
    const int columns = std::max(textureSheet.columns, 1), rows = std::max(textureSheet.rows, 1);
    if (!textureSheet.isEnabled) return whole;
    const float chance = ChanceOf(particle, Trait::Frame);
    const float place =
        textureSheet.startFrame.Evaluate(0, chance) + textureSheet.frameOverTime.Evaluate(particle.Age(), chance);
    const int count = textureSheet.usesSingleRow ? columns : columns * rows;
    const int frame = std::clamp(static_cast<int>(std::floor(place * static_cast<float>(count))), 0, count - 1);
    const int row = textureSheet.usesSingleRow ? std::clamp(textureSheet.rowIndex, 0, rows - 1) : frame / columns;
    const float width = whole.width / static_cast<float>(columns), height = whole.height / static_cast<float>(rows);
    return {whole.x + width * static_cast<float>(frame % columns), whole.Top() - height * static_cast<float>(row + 1),
            width, height};
}

void ParticleSystem::BuildMesh(MeshBuffer& mesh, const View& view) {
    const Matrix toWorld = SimulationToWorld();
    const float scale = Placement().xAxis.Length();
    for (const Particle& particle : particles_) {
        const float size = CurrentSize(particle) * scale;
        const float tall = particle.startSize.x != 0 ? particle.startSize.y / particle.startSize.x : 1;
        Vector3 right = view.right, up = view.up;
        if (const Vector3 flight = toWorld.Direction(particle.velocity); stretch != 0 && flight.Length() > 1e-4f) {
            up = flight.Normalised() * (1 + stretch * particle.velocity.Length());
            right = Cross(up, view.forward).Normalised();
        } else if (particle.rotation.x != 0 || particle.rotation.y != 0) {  // turned in space by a modifier
            const Quaternion turned = Quaternion::FromDegrees(particle.rotation);
            right = toWorld.Direction(turned * Vector3{1, 0, 0}).Normalised();
            up = toWorld.Direction(turned * Vector3{0, 1, 0}).Normalised();
        } else if (particle.rotation.z != 0) {
            const float angle = particle.rotation.z * kDegreesToRadians;
            right = view.right * std::cos(angle) + view.up * std::sin(angle);
            up = view.up * std::cos(angle) - view.right * std::sin(angle);
        }
        const Vector3 middle = toWorld.Point(particle.position);
        const Vector3 x = right * (size / 2), y = up * (size * tall / 2);
        const Color32 color = CurrentColor(particle);
        const Rect uv = FrameOf(particle);
        mesh.AddQuad({{{middle - x - y, color, {uv.x, uv.y}, {}},
                       {middle - x + y, color, {uv.x, uv.Top()}, {}},
                       {middle + x + y, color, {uv.Right(), uv.Top()}, {}},
                       {middle + x - y, color, {uv.Right(), uv.y}, {}}}});
    }
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::ParticleSystem)
