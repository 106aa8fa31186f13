#include "platform/engine/Sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <alsa/asoundlib.h>
#include <sndfile.h>

#include <cstdlib>

#include "platform/engine/Error.h"
#include "platform/engine/Resources.h"

namespace platform {
namespace {

// The sound device, or, where there is none, a silent one that keeps time: sounds end when they would be
// over.
class Device {
public:
    Device() : device_(alcOpenDevice(nullptr)) {
        if (device_) {
            context_ = alcCreateContext(device_, nullptr);
            alcMakeContextCurrent(context_);
        } else {
            OpenSilent();
        }
    }
    ~Device() {
        ended_ = true;
        if (clock_.joinable()) {
            clock_.join();
        }
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context_);
        alcCloseDevice(device_);
    }
    static Device& Get() {
        static Device device;
        return device;
    }
    void Pause(bool paused) {
        auto change = paused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
        reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(nullptr, change))(device_);
        paused_ = paused; // the silent device knows no pause
    }

private:
    void OpenSilent() {
        auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(
            alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
        auto render =
            reinterpret_cast<LPALCRENDERSAMPLESSOFT>(alcGetProcAddress(nullptr, "alcRenderSamplesSOFT"));
        const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                                 ALC_MONO_SOFT,
                                 ALC_FORMAT_TYPE_SOFT,
                                 ALC_SHORT_SOFT,
                                 ALC_FREQUENCY,
                                 Rate,
                                 0};
        device_ = open(nullptr);
        context_ = alcCreateContext(device_, format);
        alcMakeContextCurrent(context_);
        clock_ = std::thread([this, render] {
            std::array<int16_t, Rate / 100> nowhere;
            for (auto next = std::chrono::steady_clock::now(); !ended_; std::this_thread::sleep_until(next)) {
                if (!paused_) {
                    render(device_, nowhere.data(), ALCsizei(nowhere.size()));
                }
                next += std::chrono::milliseconds(10);
            }
        });
    }

    static constexpr int Rate = 8000;
    ALCdevice* device_;
    ALCcontext* context_ = nullptr;
    std::atomic<bool> ended_ = false;
    std::atomic<bool> paused_ = false;
    std::thread clock_;
};

void Ignore(const char* file, int line, const char* function, int error, const char* format, ...) {}

struct Memory {
    std::span<const uint8_t> bytes;
    sf_count_t at = 0;
};

SF_VIRTUAL_IO Reader() {
    return {[](void* m) { return sf_count_t(static_cast<Memory*>(m)->bytes.size()); },
            [](sf_count_t offset, int whence, void* m) {
                Memory& memory = *static_cast<Memory*>(m);
                sf_count_t size = sf_count_t(memory.bytes.size());
                sf_count_t from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? memory.at : size;
                return memory.at = std::clamp<sf_count_t>(from + offset, 0, size);
            },
            [](void* out, sf_count_t count, void* m) {
                Memory& memory = *static_cast<Memory*>(m);
                count = std::min(count, sf_count_t(memory.bytes.size()) - memory.at);
                std::copy_n(memory.bytes.begin() + memory.at, count, static_cast<uint8_t*>(out));
                memory.at += count;
                return count;
            },
            [](const void*, sf_count_t, void*) { return sf_count_t(0); },
            [](void* m) { return static_cast<Memory*>(m)->at; }};
}

} // namespace

std::shared_ptr<const AudioClip> AudioClip::Load(std::string_view name) {
    std::optional<std::vector<uint8_t>> bytes;
    for (const char* extension : {".ogg", ".wav"}) {
        if (!bytes) {
            bytes = Resources::Load(std::string(name) + extension);
        }
    }
    if (!bytes) {
        return nullptr;
    }
    SF_INFO info{};
    SF_VIRTUAL_IO reader = Reader();
    Memory memory{*bytes};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open_virtual(&reader, SFM_READ, &info, &memory),
                                                     sf_close);
    constexpr sf_count_t Longest = 48000 * 600; // ten minutes
    if (!file || info.channels < 1 || info.channels > 2 || info.samplerate < 1000 || info.frames < 1 ||
        info.frames > Longest) {
        throw Error("The sound can't be played: " + std::string(name));
    }
    // A damaged header can announce anything: samples get room as they arrive.
    std::vector<int16_t> samples;
    sf_count_t frames = 0;
    for (sf_count_t got = 1; got > 0 && frames < info.frames; frames += got) {
        sf_count_t piece = std::min<sf_count_t>(info.frames - frames, 1 << 16);
        samples.resize(size_t((frames + piece) * info.channels));
        got = sf_readf_short(file.get(), samples.data() + frames * info.channels, piece);
    }
    if (frames < 1) {
        throw Error("The sound is damaged: " + std::string(name));
    }
    std::shared_ptr<AudioClip> clip(new AudioClip);
    clip->name_ = name;
    clip->channels_ = info.channels;
    clip->rate_ = info.samplerate;
    clip->frames_ = frames;
    Device::Get();
    alGenBuffers(1, &clip->buffer_);
    alBufferData(clip->buffer_, info.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 ALsizei(frames * info.channels * 2), info.samplerate);
    return clip;
}

AudioClip::~AudioClip() {
    alDeleteBuffers(1, &buffer_);
}

double AudioClip::Length() const {
    return rate_ > 0 ? double(frames_) / rate_ : 0;
}

AudioSource::AudioSource() {
    Device::Get();
    alGenSources(1, &source_);
    // Stereo and mono alike are heard as they are, not from a place.
    alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
}

AudioSource::~AudioSource() {
    alSourceStop(source_);
    alDeleteSources(1, &source_);
}

void AudioSource::SetClip(std::shared_ptr<const AudioClip> clip) {
    alSourceStop(source_);
    alSourcei(source_, AL_BUFFER, clip ? ALint(clip->buffer_) : 0);
    clip_ = std::move(clip);
}

void AudioSource::Play() {
    if (clip_) {
        alSourceRewind(source_);
        alSourcePlay(source_);
    }
}

void AudioSource::Stop() {
    alSourceStop(source_);
}

bool AudioSource::IsPlaying() const {
    ALint state = AL_STOPPED;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

void AudioSource::SetLoop(bool loop) {
    loop_ = loop;
    alSourcei(source_, AL_LOOPING, loop);
}

void AudioSource::SetVolume(float volume) {
    volume_ = std::clamp(volume, 0.0f, 1.0f);
    alSourcef(source_, AL_GAIN, volume_);
}

void AudioSource::SetPitch(float pitch) {
    pitch_ = std::clamp(pitch, 0.01f, 8.0f);
    alSourcef(source_, AL_PITCH, pitch_);
}

double AudioSource::Time() const {
    float seconds = 0;
    alGetSourcef(source_, AL_SEC_OFFSET, &seconds);
    return seconds;
}

void AudioSource::SetTime(double seconds) {
    alSourcef(source_, AL_SEC_OFFSET, float(std::clamp(seconds, 0.0, clip_ ? clip_->Length() : 0.0)));
}

void KeepSoundErrorsQuiet() {
    snd_lib_error_set_handler(Ignore);
    setenv("ALSOFT_LOGLEVEL", "0", 0);
}

void PauseSound(bool paused) {
    Device::Get().Pause(paused);
}

} // namespace platform
