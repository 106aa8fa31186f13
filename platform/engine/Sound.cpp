/*
 * Plays sounds through OpenAL on one shared Device, which is opened when the first clip or source
 * needs it. A clip keeps its encoded file beside the decoded buffer, and a source plays that
 * buffer. Buffers and sources die with the device they were made on, so each opening gets a new
 * number, by which a clip notices that its buffer is stale. KeepDevice notes where the sources
 * are, opens a device where needed and has each source make itself again through GoOn.
 */
#include "platform/engine/Sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <alsa/asoundlib.h>
#include <sndfile.h>

#include <cstdlib>

#include "platform/engine/Clock.h"
#include "platform/engine/Error.h"
#include "platform/engine/Resources.h"

namespace platform {
namespace {

// The sound device, or, where there is none, a silent one that keeps time: sounds end when they would be
// over.
class Device {
public:
    Device() {
        if (!Open()) {
            OpenSilent();
        }
    }
    ~Device() { Close(); }
    static Device& Get() {
        static Device device;
        return device;
    }
    // Counts how often it was opened: what was made on it before is gone.
    static int Number() { return number_; }

    // Before the first opening the flag is just stored, so that pausing doesn't open a device;
    // Begin applies it later.
    static void Pause(bool paused) {
        paused_ = paused;
        if (number_ > 0) {
            Get().ApplyPause();
        }
    }
    // False once the device has gone, for example with the sound server.
    bool IsConnected() const {
        // Starts as false, so that a query that fails counts as a lost device.
        ALCint connected = ALC_FALSE;
        alcGetIntegerv(device_, ALC_CONNECTED, 1, &connected);
        return connected != ALC_FALSE;
    }
    bool IsSilent() const { return clock_.joinable(); }
    // The silent device keeps time until there is another; a device that has gone may be in its successor's
    // way.
    bool Open() {
        // After a failure here there is neither device nor context, and KeepDevice tries again. A
        // silent device is kept until its successor has a context.
        if (!IsSilent()) {
            Close();
        }
        ALCdevice* device = alcOpenDevice(nullptr);
        ALCcontext* context = device ? alcCreateContext(device, nullptr) : nullptr;
        if (!context) {
            if (device) {
                alcCloseDevice(device);
            }
            return false;
        }
        // Ends the silent device and its thread. For the others it is a second call that finds
        // nothing left to close.
        Close();
        device_ = device;
        context_ = context;
        Begin();
        return true;
    }

private:
    // The context has to be current before buffers and sources are made. The number becomes 1 with
    // the first opening, so 0 means that there was none yet.
    void Begin() {
        alcMakeContextCurrent(context_);
        number_++;
        ApplyPause();
    }
    // The order matters: the thread renders from the device and has to end first, and a context
    // goes before its device. The pointers are emptied, so closing twice does no harm.
    void Close() {
        if (clock_.joinable()) {
            ended_ = true;
            clock_.join();
        }
        alcMakeContextCurrent(nullptr);
        if (context_) {
            alcDestroyContext(std::exchange(context_, nullptr));
        }
        if (device_) {
            alcCloseDevice(std::exchange(device_, nullptr));
        }
    }
    void ApplyPause() {
        auto change = paused_ ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
        reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(nullptr, change))(device_);
    }

    // A loopback device plays nowhere and moves on just as far as it is rendered, so a thread
    // renders it at the pace of real time. It is opened from the constructor alone; ended_ isn't
    // reset for a second time.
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
        Begin();
        clock_ = std::thread([this, render] {
            // 8000 / 100 makes 80 samples, which are the 10 milliseconds of one round.
            std::array<int16_t, Rate / 100> nowhere;
            for (auto next = std::chrono::steady_clock::now(); !ended_; std::this_thread::sleep_until(next)) {
                if (!paused_) {
                    render(device_, nowhere.data(), ALCsizei(nowhere.size()));
                }
                // Counting from the planned time rather than from now keeps delays from adding up.
                // It moves on during a pause too, so nothing is caught up afterwards.
                next += std::chrono::milliseconds(10);
            }
        });
    }

    static constexpr int Rate = 8000;
    static inline int number_ = 0;
    static inline std::atomic<bool> paused_ = false; // the silent device asks for it by itself
    ALCdevice* device_ = nullptr;
    ALCcontext* context_ = nullptr;
    std::atomic<bool> ended_ = false;
    std::thread clock_;
};

void Ignore(const char* file, int line, const char* function, int error, const char* format, ...) {}

// A view of the file and the reading position in it. It doesn't own the bytes, which have to
// outlast the reading.
struct Memory {
    std::span<const uint8_t> bytes;
    sf_count_t at = 0;
};

// The callbacks in libsndfile's order: length, seek, read, write, tell. Seeking clamps the
// position to the file, so what is left to read is never negative: at 90 of 100 bytes, a request
// for 20 gets 10. Writing takes nothing.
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

struct Samples {
    int channels, rate;
    std::vector<int16_t> values; // of the channels in turn
    int64_t Frames() const { return int64_t(values.size()) / channels; }
};

Samples Decode(const std::string& name, std::span<const uint8_t> bytes) {
    SF_INFO info{};
    SF_VIRTUAL_IO reader = Reader();
    // Both are declared before the file, so that they are still there when it is closed.
    Memory memory{bytes};
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file(sf_open_virtual(&reader, SFM_READ, &info, &memory),
                                                     sf_close);
    // The limit counts frames, so it is ten minutes at 48000 Hz but an hour at 8000 Hz.
    constexpr sf_count_t Longest = 48000 * 600; // ten minutes
    if (!file || info.channels < 1 || info.channels > 2 || info.samplerate < 1000 || info.frames < 1 ||
        info.frames > Longest) {
        throw Error("The sound can't be played: " + name);
    }
    // A damaged header can announce anything: samples get room as they arrive.
    Samples samples{info.channels, info.samplerate, {}};
    sf_count_t frames = 0;
    // The first value of got merely starts the loop. 150000 frames come as 65536, 65536 and 18928;
    // a file that ends early gives 0 and ends the loop with what it had.
    for (sf_count_t got = 1; got > 0 && frames < info.frames; frames += got) {
        sf_count_t piece = std::min<sf_count_t>(info.frames - frames, 1 << 16);
        samples.values.resize(size_t((frames + piece) * info.channels));
        got = sf_readf_short(file.get(), samples.values.data() + frames * info.channels, piece);
    }
    if (frames < 1) {
        throw Error("The sound is damaged: " + name);
    }
    // Drops the room that the last piece didn't fill.
    samples.values.resize(size_t(frames * info.channels));
    return samples;
}

// Needs a current context. OpenAL copies the samples, so they may go afterwards; the longest sound
// that Decode lets through has 115,200,000 bytes, which fits ALsizei.
uint32_t MakeBuffer(const Samples& samples) {
    uint32_t buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, samples.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.values.data(),
                 ALsizei(samples.values.size() * sizeof(int16_t)), samples.rate);
    return buffer;
}

// Every source that there is. The list is never destroyed: some sources go after the process's other objects.
std::vector<AudioSource*>& sources = *std::make_unique<std::vector<AudioSource*>>().release();

} // namespace

std::shared_ptr<const AudioClip> AudioClip::Load(std::string_view name) {
    std::optional<std::vector<uint8_t>> bytes;
    for (const char* extension : {".ogg", ".wav"}) {
        // The WAV is looked for only when there is no OGG.
        if (!bytes) {
            bytes = Resources::Load(std::string(name) + extension);
        }
    }
    if (!bytes) {
        return nullptr;
    }
    std::shared_ptr<AudioClip> clip(new AudioClip);
    clip->name_ = name;
    clip->file_ = std::move(*bytes);
    const Samples samples = Decode(clip->name_, clip->file_);
    // 88200 values in 2 channels at 44100 Hz last 1 second.
    clip->length_ = double(samples.values.size()) / samples.channels / samples.rate;
    // Makes sure that there is a context for the buffer. Coming after Decode, a broken file
    // doesn't open the device.
    Device::Get();
    clip->buffer_ = MakeBuffer(samples);
    clip->device_ = Device::Number();
    return clip;
}

AudioClip::~AudioClip() {
    // A buffer of an earlier device is gone already, and its number may now belong to another
    // clip's buffer.
    if (device_ == Device::Number()) {
        alDeleteBuffers(1, &buffer_);
    }
}

uint32_t AudioClip::Buffer() const {
    // Stores the current number and compares the one before it: if they differ, the file is
    // decoded again for the new device.
    if (std::exchange(device_, Device::Number()) != Device::Number()) {
        buffer_ = MakeBuffer(Decode(name_, file_));
    }
    return buffer_;
}

double AudioClip::Length() const {
    return length_;
}

AudioSource::AudioSource() {
    Device::Get();
    Make();
    sources.push_back(this);
}

// The clip is let go after this body, so its buffer is no longer in use by this source if it is
// deleted then.
AudioSource::~AudioSource() {
    std::erase(sources, this);
    alSourceStop(source_);
    alDeleteSources(1, &source_);
}

void AudioSource::Make() {
    alGenSources(1, &source_);
    // Stereo and mono alike are heard as they are, not from a place.
    alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
}

void AudioSource::KeepDevice() {
    constexpr double Interval = 1; // seconds
    static double last = 0;
    // A program that hasn't used sound yet doesn't get a device from here.
    if (Device::Number() == 0 || Clock::Seconds() < last + Interval) {
        return;
    }
    last = Clock::Seconds();
    Device& device = Device::Get();
    // A lost device can't tell the time, so the places from the last look stay. A loop may
    // therefore resume up to about a second early.
    if (device.IsConnected()) {
        for (AudioSource* source : sources) {
            source->place_ = source->Time();
        }
    }
    if ((device.IsSilent() || !device.IsConnected()) && device.Open()) {
        std::ranges::for_each(sources, &AudioSource::GoOn);
    }
}

// Both values are copied first, because SetClip clears started_ by way of Stop, and Play sets
// place_ to 0. Make comes before the setters, which write to the new source.
void AudioSource::GoOn() {
    const bool plays = started_ && loop_; // what plays once is over
    const double place = place_;
    Make();
    SetLoop(loop_);
    SetVolume(volume_);
    SetPitch(pitch_);
    SetClip(clip_);
    if (plays) {
        Play();
        SetTime(place);
    }
}

void AudioSource::SetClip(std::shared_ptr<const AudioClip> clip) {
    // OpenAL refuses another buffer while the source plays. The old clip is released last, when
    // its buffer is no longer attached.
    Stop();
    alSourcei(source_, AL_BUFFER, clip ? ALint(clip->Buffer()) : 0);
    clip_ = std::move(clip);
}

void AudioSource::Play() {
    if (clip_) {
        // Without it, a source that is paused would go on from where it was.
        alSourceRewind(source_);
        alSourcePlay(source_);
        started_ = true;
        place_ = 0;
    }
}

void AudioSource::Stop() {
    alSourceStop(source_);
    started_ = false;
}

bool AudioSource::IsPlaying() const {
    ALint state = AL_STOPPED;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    // A sound that ended by itself leaves started_ true, so that alone doesn't count as playing.
    return state == AL_PLAYING || (started_ && loop_); // a loop goes on when the device is back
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
    // The lower bound keeps the pitch above zero, where the sound would stand still.
    pitch_ = std::clamp(pitch, 0.01f, 8.0f);
    alSourcef(source_, AL_PITCH, pitch_);
}

double AudioSource::Time() const {
    float seconds = 0;
    alGetSourcef(source_, AL_SEC_OFFSET, &seconds);
    return seconds;
}

void AudioSource::SetTime(double seconds) {
    // Without a clip the only place is 0.
    place_ = std::clamp(seconds, 0.0, clip_ ? clip_->Length() : 0.0);
    alSourcef(source_, AL_SEC_OFFSET, float(place_));
}

void KeepSoundErrorsQuiet() {
    snd_lib_error_set_handler(Ignore);
    // The last 0 keeps a value that the user has set.
    setenv("ALSOFT_LOGLEVEL", "0", 0);
}

void PauseSound(bool paused) {
    Device::Pause(paused);
}

} // namespace platform
