/*
 * Decodes one packed Ogg Vorbis sound and adds it to the mixer's stereo samples. Mix() opens the
 * wave when the delay is over, pulls frames through Advance() and Decode(), and interpolates
 * between two neighbours, which lets any speed change the pitch. Volume, speed, fade-out and
 * isDone are read from the shared PlayingSound while mixing, so a change there is heard without a
 * call to this class.
 */
#include "assets/sound/SoundStream.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

namespace ZLKIT::Audio {

namespace {

constexpr int kRate = Mixer::kRate;

// The share of a full fade that one device frame makes. Zero or less gives 1, a fade that is over
// in a single frame.
float StepOver(float seconds) { return seconds > 0 ? 1 / (seconds * kRate) : 1; }

}  // namespace

SoundStream::SoundStream(std::shared_ptr<PlayingSound> sound)
    : sound_(std::move(sound)), waiting_(static_cast<int>(sound_->delay * kRate)) {
    if (sound_->fadeIn > 0) {
        fade_ = 0;
        fadeStep_ = StepOver(sound_->fadeIn);
    }
}

SoundStream::~SoundStream() {
    if (isOpen_) ov_clear(&file_);
    sound_->isDone = true;
}

size_t SoundStream::ReadWave(void* into, size_t size, size_t count, void* stream) {
    auto& self = *static_cast<SoundStream*>(stream);
    const std::string& wave = *self.sound_->cue.wave;
    // Never reads past the packed bytes; at their end the length is 0, which vorbisfile takes as
    // the end of the file.
    const size_t length = std::min(size * count, wave.size() - self.at_);
    std::memcpy(into, wave.data() + self.at_, length);
    self.at_ += length;
    return size ? length / size : 0;
}

int SoundStream::SeekWave(void* stream, ogg_int64_t offset, int whence) {
    auto& self = *static_cast<SoundStream*>(stream);
    const auto length = static_cast<ogg_int64_t>(self.sound_->cue.wave->size());
    if (whence == SEEK_CUR) offset += static_cast<ogg_int64_t>(self.at_);
    if (whence == SEEK_END) offset += length;
    if (offset < 0 || offset > length) return -1;
    self.at_ = static_cast<size_t>(offset);
    return 0;
}

long SoundStream::TellWave(void* stream) { return static_cast<long>(static_cast<SoundStream*>(stream)->at_); }

bool SoundStream::Open() {
    if (isOpen_) return true;
    // There is no close callback, because the bytes belong to the sound.
    const ov_callbacks wave{&ReadWave, &SeekWave, nullptr, &TellWave};
    if (ov_open_callbacks(this, &file_, nullptr, 0, wave) != 0) return false;
    isOpen_ = true;
    // A wave with half the device's rate gives 0.5, so at normal speed a device frame moves half a
    // source frame.
    rate_ = static_cast<double>(ov_info(&file_, -1)->rate) / kRate;
    // The first step fills only following_; the second moves that frame to current_, which makes a
    // pair.
    return Advance() && Advance();
}

bool SoundStream::Decode() {
    for (bool hasBegunAgain = false;;) {
        float** channels = nullptr;
        int section = 0;
        const long count = ov_read_float(&file_, &channels, 1024, &section);
        if (count == OV_HOLE) continue;  // a damaged page; the next one may be whole
        if (count > 0) {
            // A mono wave feeds its one channel to both sides.
            const int right = ov_info(&file_, -1)->channels > 1 ? 1 : 0;
            decoded_.resize(static_cast<size_t>(count));
            for (long i = 0; i < count; ++i) decoded_[i] = {channels[0][i], channels[right][i]};
            next_ = 0;
            return true;
        }
        // A looping wave starts over only once per call. One that holds no samples would otherwise
        // keep this loop running forever.
        if (count < 0 || !sound_->cue.isLooping || hasBegunAgain || ov_pcm_seek(&file_, 0) != 0) return false;
        hasBegunAgain = true;
    }
}

bool SoundStream::Advance() {
    if (next_ == decoded_.size() && !Decode()) return false;
    current_ = following_;
    following_ = decoded_[next_++];
    return true;
}

float SoundStream::StepFade() {
    const float ending = sound_->fadeOut;
    // From 0 up, fadeOut means that the sound was stopped. The step is worked out once, from the
    // fade reached so far: at 0.5 with a second to go it is -0.5 / kRate, which is silent after
    // that second.
    if (ending >= 0 && !isEnding_) {
        isEnding_ = true;
        fadeStep_ = -fade_ * StepOver(ending);
    }
    fade_ = std::clamp(fade_ + fadeStep_, 0.f, 1.f);
    return fade_;
}

bool SoundStream::Mix(float* samples, int frames, float volume) {
    if (sound_->isDone) return false;  // broken off
    int frame = std::min(waiting_, frames);
    waiting_ -= frame;
    if (sound_->fadeOut >= 0 && waiting_ > 0) return false;  // was stopped before it began
    // The whole block lies within the delay. Leaving here also keeps the division below from
    // dividing by 0.
    if (frame == frames) return true;
    if (!Open()) return false;

    volume *= sound_->volume;
    // The first block starts at its volume; later ones glide there from the last sample's, as a
    // sudden jump would click.
    if (volume_ < 0) volume_ = volume;
    const float volumeStep = (volume - volume_) / static_cast<float>(frames - frame);
    const double step = rate_ * sound_->speed;
    for (; frame < frames; ++frame) {
        // With between_ at 2.5 this advances two frames and leaves 0.5.
        for (; between_ >= 1; between_ -= 1) {
            if (!Advance()) return false;
        }
        const float fade = StepFade();
        if (isEnding_ && fade <= 0) return false;
        volume_ += volumeStep;
        const auto part = static_cast<float>(between_);
        samples[2 * frame] += (current_.left + (following_.left - current_.left) * part) * fade * volume_;
        samples[2 * frame + 1] += (current_.right + (following_.right - current_.right) * part) * fade * volume_;
        between_ += step;
    }
    return true;
}

}  // namespace ZLKIT::Audio
