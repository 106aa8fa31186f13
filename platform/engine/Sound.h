#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

// A sound of the application package.
class AudioClip {
public:
    // By name without extension, as OGG or WAV; none when there is no such file. Throws Error for a broken
    // one.
    static std::shared_ptr<const AudioClip> Load(std::string_view name);
    ~AudioClip();

    const std::string& Name() const { return name_; }
    double Length() const; // seconds

private:
    friend class AudioSource;
    AudioClip() = default;
    // What the sound device as it is now plays; a device that was opened anew gets it again.
    uint32_t Buffer() const;

    std::string name_;
    std::vector<uint8_t> file_;
    double length_ = 0;
    mutable uint32_t buffer_ = 0;
    mutable int device_ = 0; // the number of the device that has the buffer
};

// One voice. Without a sound device it is silent, but plays for as long as it would be heard.
class AudioSource {
public:
    AudioSource();
    ~AudioSource();
    AudioSource(const AudioSource&) = delete;
    AudioSource& operator=(const AudioSource&) = delete;

    void SetClip(std::shared_ptr<const AudioClip> clip); // stops
    const std::shared_ptr<const AudioClip>& Clip() const { return clip_; }
    void Play(); // from the start
    void Stop();
    bool IsPlaying() const;
    void SetLoop(bool loop);
    void SetVolume(float volume); // 0 to 1
    void SetPitch(float pitch);   // 1 is as recorded
    float Volume() const { return volume_; }
    float Pitch() const { return pitch_; }
    bool Loop() const { return loop_; }
    double Time() const; // seconds from the start
    void SetTime(double seconds);

    // Opens the sound device anew where it has gone, as when the sound server was restarted, and a device
    // that has come where there was none. What loops goes on about where it was; the rest is over. It looks
    // once a second, so it may be called with every frame.
    static void KeepDevice();

private:
    void Make();
    void GoOn(); // on a device that was opened anew

    std::shared_ptr<const AudioClip> clip_;
    uint32_t source_ = 0;
    float volume_ = 1;
    float pitch_ = 1;
    bool loop_ = false;
    bool started_ = false; // and not stopped since
    double place_ = 0;     // its time when the device was last seen
};

// Holds all sounds where they are, and lets them go on.
void PauseSound(bool paused);

// Keeps out of the terminal what the libraries have to say about a machine without a sound card. Sets a
// variable of the environment, so it comes before all threads.
void KeepSoundErrorsQuiet();

} // namespace platform
