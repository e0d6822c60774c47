#pragma once

#include <cstdint>

// Random numbers that are the same for the same seed, on every machine. A seed of 0 gives no chance at all.
class GUILocalRandom {
public:
    explicit GUILocalRandom(uint32_t initial_seed) : seed_(initial_seed) {}
    void seed(uint32_t value) { seed_ = value; }

    float Range(float a, float b) {
        XorShift();
        return a + (b - a) * (static_cast<float>(seed_) * 0x1p-32f);
    }
    // From `a` up to, but not including, `b`.
    int32_t Range(int32_t a, int32_t b) {
        XorShift();
        return a == b ? a : static_cast<int32_t>(a + seed_ % (int64_t{b} - a));
    }
    void XorShift() {
        seed_ ^= seed_ << 13;
        seed_ ^= seed_ >> 17;
        seed_ ^= seed_ << 5;
    }

private:
    uint32_t seed_;
};
