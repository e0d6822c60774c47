#include "devtools/Motion.h"

#include <SDL.h>

#include <utility>

namespace {

std::function<Engine::Vector3()> probedRotation, probedAcceleration;

// Opened at the first use; nullptr when the device has none.
class Sensor {
public:
    explicit Sensor(SDL_SensorType type) {
        if (SDL_InitSubSystem(SDL_INIT_SENSOR) != 0) return;
        for (int i = 0; i < SDL_NumSensors() && !sensor_; ++i) {
            if (SDL_SensorGetDeviceType(i) == type) sensor_ = SDL_SensorOpen(i);
        }
    }

    explicit operator bool() const { return sensor_; }
    Engine::Vector3 Read() const {
        float values[3] = {};
        if (sensor_) SDL_SensorGetData(sensor_, values, 3);
        return {values[0], values[1], values[2]};
    }

private:
    SDL_Sensor* sensor_ = nullptr;
};

const Sensor& Gyroscope() {
    static const Sensor sensor(SDL_SENSOR_GYRO);
    return sensor;
}

const Sensor& Accelerometer() {
    static const Sensor sensor(SDL_SENSOR_ACCEL);
    return sensor;
}

bool isGyroscopeOn = false;

}  // namespace

bool Motion::HasGyroscope() { return probedRotation || Gyroscope(); }

void Motion::SetGyroscope(bool isOn) { isGyroscopeOn = isOn; }

Engine::Vector3 Motion::RotationRate() {
    if (!isGyroscopeOn) return {};
    return probedRotation ? probedRotation() : Gyroscope().Read();
}

Engine::Vector3 Motion::Acceleration() {
    return probedAcceleration ? probedAcceleration() : Accelerometer().Read() / SDL_STANDARD_GRAVITY;
}

void Motion::SetProbe(std::function<Engine::Vector3()> rotationRate, std::function<Engine::Vector3()> acceleration) {
    probedRotation = std::move(rotationRate);
    probedAcceleration = std::move(acceleration);
}
