#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "assets/sound/Mixer.h"

// Hears what a player hears, from its making to its end, and tells how loud it is. Whoever makes a new sound, or plays
// one more often, sees here whether it still fits among the others.
class Ear : public ZLKIT::Audio::Mixer::Listener {
public:
    using Category = ZLKIT::Audio::Mixer::Category;

    Ear() { ZLKIT::Audio::Mixer::SetListener(this); }
    ~Ear() override { ZLKIT::Audio::Mixer::SetListener(nullptr); }

    void OnStart(const ZLKIT::Audio::PlayingSound& sound) override;
    void OnSamples(Category category, const std::vector<float>& samples) override;

    // Whether a cue was played. A name that ends with "*" stands for all that begin so.
    bool HasHeard(const std::string& cue) const;
    size_t CountHeard() const { return starts_.size(); }
    // Fails the running test where a moment is torn or too loud, where effects bury the music, and where one sound
    // begins twice at once. With PLAY_PICTURES, a list of all sounds and the loudness of each second comes beside the
    // pictures.
    void ExpectPleasure(const std::string& name) const;

private:
    // How loud a stretch is to the ear: the power behind a filter that hears like one, for each tenth of a second.
    class Meter {
    public:
        void Add(float left, float right);
        // Of all that isn't silence, in LUFS.
        double Loudness() const;
        // Of the four tenths of a second from there on.
        double LoudnessAt(size_t tenth) const;

    private:
        struct Filter {
            std::array<double, 5> weights;
            std::array<double, 2> memory{};
            double Next(double x);
        };
        using Channel = std::array<Filter, 2>;
        static Channel NewChannel();

        std::array<Channel, 2> channels_{NewChannel(), NewChannel()};
        std::vector<double> powers_;
        double power_ = 0;
        int count_ = 0;
    };
    struct Start {
        double seconds;
        std::string cue;
        std::shared_ptr<const std::string> wave;
    };

    double Seconds() const { return static_cast<double>(frames_) / ZLKIT::Audio::Mixer::kRate; }
    // Of the second that begins with this tenth: the highest sample, the loudest moment, and all that happened.
    float PeakAt(size_t tenth) const;
    double LoudestAt(size_t tenth) const;
    std::string Describe(size_t tenth) const;

    std::vector<Start> starts_;
    std::array<Meter, ZLKIT::Audio::Mixer::CategoryCount> meters_;
    Meter whole_;
    std::vector<float> sum_;    // of the categories so far
    std::vector<float> peaks_;  // its highest sample in each tenth of a second
    size_t frames_ = 0;
};
