#include "tests/play/Ear.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <map>
#include <sstream>

using ZLKIT::Audio::Mixer;

namespace {

constexpr int kTenth = Mixer::kRate / 10;
constexpr size_t kWindow = 4;     // tenths of a second that the ear takes together
constexpr double kSilence = -70;  // LUFS
// What is still pleasant.
constexpr double kMostOverMusic = 4, kLoudest = -9;  // LUFS
constexpr float kLoudestSample = 1.5f;               // the mixer's limit presses more than this flat
constexpr double kAtOnce = 0.07;                     // seconds

double ToLoudness(double power) { return power > 0 ? -0.691 + 10 * std::log10(power) : -INFINITY; }
double ToDecibels(double sample) { return 20 * std::log10(sample); }

}  // namespace

// Loudness by ITU-R BS.1770: the head lifts what is high, and hardly hears what is very low.
Ear::Meter::Channel Ear::Meter::NewChannel() {
    return {Filter{{1.530841230050, -2.650979995155, 1.169079079922, -1.663655113256, 0.712595428073}},
            Filter{{1, -2, 1, -1.989169673630, 0.989199035787}}};
}

double Ear::Meter::Filter::Next(double x) {
    const auto& [b0, b1, b2, a1, a2] = weights;
    const double y = b0 * x + memory[0];
    memory = {b1 * x - a1 * y + memory[1], b2 * x - a2 * y};
    return y;
}

void Ear::Meter::Add(float left, float right) {
    for (const auto& [sample, channel] : {std::pair(left, &channels_[0]), std::pair(right, &channels_[1])}) {
        const double heard = (*channel)[1].Next((*channel)[0].Next(sample));
        power_ += heard * heard;
    }
    if (++count_ < kTenth) return;
    powers_.push_back(power_ / kTenth);
    power_ = count_ = 0;
}

double Ear::Meter::LoudnessAt(size_t tenth) const {
    double power = 0;
    for (size_t i = tenth; i < std::min(tenth + kWindow, powers_.size()); ++i) power += powers_[i] / kWindow;
    return ToLoudness(power);
}

double Ear::Meter::Loudness() const {
    const auto mean = [this](double quietest) {
        double power = 0;
        int count = 0;
        for (size_t i = 0; i + kWindow <= powers_.size(); ++i) {
            const double loudness = LoudnessAt(i);
            if (loudness <= quietest) continue;
            power += std::pow(10, (loudness + 0.691) / 10);
            ++count;
        }
        return count ? ToLoudness(power / count) : -INFINITY;
    };
    return mean(std::max(kSilence, mean(kSilence) - 10));
}

void Ear::OnStart(const ZLKIT::Audio::PlayingSound& sound) {
    starts_.push_back({Seconds(), sound.cue.name, sound.cue.wave});
}

void Ear::OnSamples(Category category, const std::vector<float>& samples) {
    if (category == Mixer::Music) sum_.assign(samples.size(), 0);
    for (size_t i = 0; i < samples.size(); i += 2) {
        meters_[category].Add(samples[i], samples[i + 1]);
        sum_[i] += samples[i];
        sum_[i + 1] += samples[i + 1];
    }
    if (category + 1 < Mixer::CategoryCount) return;
    for (size_t i = 0; i < sum_.size(); i += 2) {
        whole_.Add(sum_[i], sum_[i + 1]);
        peaks_.resize(frames_++ / kTenth + 1);
        peaks_.back() = std::max({peaks_.back(), std::abs(sum_[i]), std::abs(sum_[i + 1])});
    }
}

bool Ear::HasHeard(const std::string& cue) const {
    const bool isStem = cue.ends_with('*');
    return std::any_of(starts_.begin(), starts_.end(), [&](const Start& start) {
        return isStem ? start.cue.starts_with(cue.substr(0, cue.size() - 1)) : start.cue == cue;
    });
}

float Ear::PeakAt(size_t tenth) const {
    return *std::max_element(peaks_.begin() + tenth, peaks_.begin() + std::min(tenth + 10, peaks_.size()));
}

double Ear::LoudestAt(size_t tenth) const {
    double loudest = -INFINITY;
    for (size_t i = tenth; i < tenth + 10; ++i) loudest = std::max(loudest, whole_.LoudnessAt(i));
    return loudest;
}

std::string Ear::Describe(size_t tenth) const {
    std::ostringstream text;
    text << std::fixed << std::setprecision(1) << static_cast<double>(tenth) / 10 << " s: " << LoudestAt(tenth)
         << " LUFS, peak " << ToDecibels(PeakAt(tenth)) << " dB\n";
    for (const Start& start : starts_) {
        const double at = start.seconds * 10;
        if (at >= static_cast<double>(tenth) && at < static_cast<double>(tenth + 10))
            text << "    " << start.cue << "\n";
    }
    return text.str();
}

void Ear::ExpectPleasure(const std::string& name) const {
    if (const char* folder = std::getenv("PLAY_PICTURES")) {
        std::ofstream file(std::filesystem::path(folder) / (name + "_sounds.txt"));
        for (size_t tenth = 0; tenth < peaks_.size(); tenth += 10) file << Describe(tenth);
    }
    const double music = meters_[Mixer::Music].Loudness(), effects = meters_[Mixer::Effects].Loudness();
    std::cout << name << ": music " << music << ", effects " << effects << ", voices "
              << meters_[Mixer::Voices].Loudness() << " LUFS\n";
    EXPECT_LT(effects, music + kMostOverMusic);
    for (size_t tenth = 0; tenth < peaks_.size(); tenth += 10) {
        EXPECT_FALSE(PeakAt(tenth) > kLoudestSample || LoudestAt(tenth) > kLoudest) << Describe(tenth);
    }
    std::map<const void*, double> lastStarts;
    for (const Start& start : starts_) {
        const auto [last, isFirst] = lastStarts.insert({start.wave.get(), start.seconds});
        EXPECT_TRUE(isFirst || start.seconds - last->second > kAtOnce) << start.cue << " at " << start.seconds << " s";
        last->second = start.seconds;
    }
}
