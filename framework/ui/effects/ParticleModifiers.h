#pragma once

#include "engine/effects/ParticleSystem.h"
#include "framework/ui/effects/Ramps.h"

// What artists add to a particle system to move its particles in ways that it doesn't know by itself. Each modifier
// rewrites the living particles once a frame, after the system has moved them.
namespace ZLKIT::Art::Particle {

// The common part: takes the particles out, lets each modifier work on them and puts them back.
class Modifier : public Engine::Component {
public:
    Engine::OptionalRef<Engine::ParticleSystem> m_System;  // the one on the object, unless told otherwise
    RECORD(Modifier, m_System)

    virtual void InitializeIfNeeded();

protected:
    void OnFirstFrame() override { InitializeIfNeeded(); }
    void OnLateFrame() override;

    virtual void Modify(size_t count) {}  // the first `count` of m_Particles
    // Whether particles that outlive the system's only round are left alone.
    virtual bool RestsAtEnd() const { return false; }
    bool IsLocal() const { return m_System->main.simulationSpace == Engine::ParticleSystem::Space::Local; }
    // Of the system's round, from 0 to 1.
    float Progress() const;

    std::vector<Engine::Particle> m_Particles;
};

// Points particles along their flight.
class AimToVelocity : public Modifier {
public:
    float twistRotateAngle = 0;  // degrees a second about the flight
    DERIVED_RECORD(AimToVelocity, Modifier, twistRotateAngle)

protected:
    void Modify(size_t count) override;
    bool RestsAtEnd() const override { return true; }
};

// Keeps particles inside a sphere around the object.
class BounceInSphere : public Modifier {
public:
    float bounceRadius = 1;
    bool bounceOnGround = false;
    float groundLevel = 0;
    DERIVED_RECORD(BounceInSphere, Modifier, bounceRadius, bounceOnGround, groundLevel)

protected:
    void Modify(size_t count) override;
};

// Pulls particles towards a target, the harder the curves say over the system's round.
class MagnetToTarget : public Modifier {
public:
    Engine::OptionalRef<Engine::Transform> target;  // none: the origin
    Engine::Curve magnetPowerCurve = Always(1);
    float magnetPowerScale = 6;
    Engine::Curve maxSpeedCurve = Always(1);
    float maxSpeedScale = 1;
    DERIVED_RECORD(MagnetToTarget, Modifier, target, magnetPowerCurve, magnetPowerScale, maxSpeedCurve, maxSpeedScale)

protected:
    void Modify(size_t count) override;
};

// Gives each particle a place on a grid for its whole life.
class PlaceToGrid : public Modifier {
public:
    Engine::Vector3 min{-1, -1, 0}, max{1, 1, 0}, step{0.1f, 0.1f, 0};
    // How far each line of the grid is moved against the one before, in steps.
    Engine::Vector3 stepOffsetX, stepOffsetY{0.5f, 0, 0}, stepOffsetZ;
    bool random = true;
    DERIVED_RECORD(PlaceToGrid, Modifier, min, max, step, stepOffsetX, stepOffsetY, stepOffsetZ, random)

    void InitializeIfNeeded() override;
    void Reset();

protected:
    void OnEnable() override { Reset(); }
    void Modify(size_t count) override;

private:
    std::vector<Engine::Vector3> m_PosList;
};

// Lays particles on a spiral over a sphere.
class PlaceToSphere : public Modifier {
public:
    float radius = 1;
    float minimumRadiusOffset = 0.02f;  // how much of the poles stays free
    Engine::Curve particleDensity{{0, 1, 0, -1.5f}, {1, 0, -1.5f, 0}};
    float thetaScale = 28;  // turns of the spiral
    DERIVED_RECORD(PlaceToSphere, Modifier, radius, minimumRadiusOffset, particleDensity, thetaScale)

protected:
    void Modify(size_t count) override;
    bool RestsAtEnd() const override { return true; }
};

// Whirls particles around a point.
class Tornado : public Modifier {
public:
    Engine::OptionalRef<Engine::Transform> tornadoCenter;  // none: the object
    Engine::Vector3 rotateVector{0, 1, 0};
    Engine::Curve velocity{{0, 1}};  // over the particle's life
    float velocityScale = 60;
    DERIVED_RECORD(Tornado, Modifier, tornadoCenter, rotateVector, velocity, velocityScale)

protected:
    void Modify(size_t count) override;
};

// Lets scene objects follow the particles; those without a particle are switched off.
class TransferTransformToOtherObject : public Modifier {
public:
    std::vector<Engine::OptionalRef<Engine::Transform>> transforms;
    bool transferPosition = true, transferRotation = false, transferScale = false, transferColor = false;
    DERIVED_RECORD(TransferTransformToOtherObject, Modifier, transforms, transferPosition, transferRotation,
                   transferScale, transferColor)

protected:
    void Modify(size_t count) override;
};

// Draws particles to a target over their life.
class TweenToTarget : public Modifier {
public:
    Engine::OptionalRef<Engine::Transform> target;  // none: the object
    Engine::Curve lerpCurve = Always(1);
    float accelScale = 0;
    DERIVED_RECORD(TweenToTarget, Modifier, target, lerpCurve, accelScale)

protected:
    void Modify(size_t count) override;
};

// Makes particles jump aside by chance, to and fro.
class WarpToSide : public Modifier {
public:
    Engine::Vector3 warpVector{1, 0, 0};
    float warpDistance = 1;
    float twistAngleMin = 0, twistAngleMax = 360;  // degrees
    float frequency = 0.5f;                        // how often a particle stays where it is, from 0 to 1
    DERIVED_RECORD(WarpToSide, Modifier, warpVector, warpDistance, twistAngleMin, twistAngleMax, frequency)

protected:
    void Modify(size_t count) override;
    bool RestsAtEnd() const override { return true; }

private:
    std::vector<uint8_t> nextWarpDirection;  // by the particles' places in the list
};

// Makes whole effects larger or smaller.
class Utility {
public:
    // The object and everything below it.
    static void ScaleParticle(Engine::Transform& trans, float scale, bool scaleTransform);
    static void ScaleParticleNode(Engine::Transform& trans, float scale, bool scaleTransform);
    static Engine::ParticleValue ScaleCurve(Engine::ParticleValue curve, float scale);
};

}  // namespace ZLKIT::Art::Particle
