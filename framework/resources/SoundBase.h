#pragma once

#include <memory>

#include "framework/core/Text.h"

namespace platform {
class AudioClip;
}

namespace pelta {

// A piece of music or an effect. It is heard through a port of the SoundPlayer, which it holds from its start
// until it is stopped or another sound needs the port. From the package it comes as an effect that plays
// once: music needs SetSoundType and SetLoop.
class SoundBase : public std::enable_shared_from_this<SoundBase> {
public:
    // The sound's states; one that has ended counts as paused.
    static constexpr int32_t NO_DATA = 0;
    static constexpr int32_t READY = 1;
    static constexpr int32_t PLAYING = 2;
    static constexpr int32_t PAUSED = 3;

    static constexpr int32_t MIN_PRIORITY = 0;
    static constexpr int32_t NORM_PRIORITY = 1;
    static constexpr int32_t MAX_PRIORITY = 2;

    SoundBase(std::shared_ptr<const platform::AudioClip> data, int32_t type, int32_t loop);
    virtual ~SoundBase() = default;

    // Plays from the beginning, also when it is playing already. The volume goes from 0 to 255;
    // SoundPlayer::Play takes the player's.
    virtual void Play(int32_t volume, bool mute) = 0;
    virtual void SetVolume(int32_t volume, bool mute) = 0;
    virtual void Stop() = 0;
    // Stops the sound and lets go of its data; from then on it plays nothing.
    virtual void Dispose();
    virtual int32_t GetState() const = 0;

    const String& GetName() const { return name_; }
    void SetName(StringView name) { name_ = name; }
    String ToString() const; // "[bgm.ogg] SoundOGG"
    const std::shared_ptr<const platform::AudioClip>& GetData() const { return data_; } // or none
    // Whose volume the sound follows: SoundPlayer::TYPE_BGM or TYPE_SE.
    int32_t GetSoundType() const { return type_; }
    void SetSoundType(int32_t type) { type_ = type; }
    // 0 plays once, -1 without end.
    int32_t GetLoop() const { return loop_; }
    void SetLoop(int32_t loop);
    float GetPitch() const { return pitch_; }
    void SetPitch(float pitch);
    // How loud the recording is among the others, 0 to 255.
    void SetBaseVolume(int32_t volume);
    int32_t GetPriority() const { return priority_; }

protected:
    std::shared_ptr<const platform::AudioClip> data_;
    int32_t type_;
    int32_t loop_;
    int32_t priority_ = NORM_PRIORITY;
    float pitch_ = 1;
    int32_t baseVolume_ = 255;

private:
    String name_;
};

} // namespace pelta
