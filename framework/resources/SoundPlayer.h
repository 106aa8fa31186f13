#pragma once

#include <memory>
#include <vector>

#include "framework/core/Types.h"

namespace platform {
class AudioSource;
}

namespace pelta {

class SoundBase;

// Plays the sounds: a few at once, each through a port of its own, with one volume for the music and one for
// the effects. Play and Stop can be called on any thread, the rest on the UI thread.
class SoundPlayer {
public:
    static constexpr int32_t MAX_VOLUME = 255;
    static constexpr int32_t TYPE_BGM = 0;
    static constexpr int32_t TYPE_SE = 1;
    static constexpr int32_t TYPE_MAX = 2;
    static constexpr int32_t LOOP_NONE = 0;
    static constexpr int32_t LOOP_INFINITY = -1;
    static constexpr int32_t PORTS = 4; // at the beginning

    struct Port {
        std::unique_ptr<platform::AudioSource> component;
        std::shared_ptr<SoundBase> sound;
        bool loops = false;
    };

    static SoundPlayer& GetInstance();
    // Begins anew, with so many ports.
    static void Init(int32_t usePort = PORTS);
    ~SoundPlayer();
    // Ends all sounds and forgets volumes and the jingle, as if nothing had been played yet.
    void Dispose();

    void Play(const std::shared_ptr<SoundBase>& sound); // at its type's volume
    void Stop(const std::shared_ptr<SoundBase>& sound);
    // Looping sounds take on a new volume while they play; others keep the one they were started with.
    void SetVolume(int32_t type, int32_t volume);
    int32_t GetVolume(int32_t type) const { return volume_[type]; }
    void SetMute(int32_t type, bool mute);
    bool IsMute(int32_t type) const { return mute_[type]; }
    // 0 silences a type and leaves its volume as it is; any other value lets it be heard again.
    void SetMasterVolume(int32_t type, int32_t volume);
    void ReflectVolumeAndMute();
    // Stops the looping sounds.
    void StopAll();
    std::vector<std::shared_ptr<SoundBase>> GetPlayingList() const;

    // Holds all sounds where they are while the application is out of sight, and lets them go on.
    void Suspend();
    void Resume();

    // Plays a sound in place of the music, which comes back a second after it. Without a sound, ends the
    // jingle.
    void PlayJingle(const std::shared_ptr<SoundBase>& sound);
    void UpdateJingle(); // once per frame

    // How many sounds can be heard at once.
    int32_t GetPortMax() const { return int32_t(port_.size()); }
    void SetPortMax(int32_t max);

    // For the sounds: the port that holds one of them, or none.
    Port* GetPort(const SoundBase& sound);
    // A port for a new sound: a free one, or that of the least important sound that is no more important than
    // this one, or none.
    Port* TakePort(int32_t priority);
    void Free(Port& port);
    // Gives a sound the volume of its type.
    void Reflect(SoundBase& sound);

private:
    enum class JingleState { None, Play, End };

    SoundPlayer();
    SoundPlayer& operator=(SoundPlayer&&);
    void ReflectType(int32_t type);

    std::vector<Port> port_;
    Table<int32_t, TYPE_MAX> volume_;
    Table<bool, TYPE_MAX> mute_;
    Table<int32_t, TYPE_MAX> masterVolume_;
    bool suspended_ = false;

    JingleState jingleState_ = JingleState::None;
    std::shared_ptr<SoundBase> jingle_;
    double jingleEndTime_ = 0;
    int32_t jingleBgmVolume_ = -1; // the music's volume after the jingle, or -1
};

} // namespace pelta
