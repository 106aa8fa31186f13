/*
 * Shares a small set of ports among the sounds and keeps volume and mute for each type. A sound's
 * Play calls TakePort, which may push out a less important sound, and Free empties a port again.
 * Changed volumes go through ReflectType to the looping sounds. A jingle sets the music's volume
 * to 0, and UpdateJingle, called each frame, brings it back afterwards.
 */
#include "framework/resources/SoundPlayer.h"

#include "framework/core/UiThread.h"
#include "framework/resources/SoundBase.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Sound.h"

namespace pelta {

SoundPlayer& SoundPlayer::GetInstance() {
    static SoundPlayer player;
    return player;
}

SoundPlayer::SoundPlayer() : port_(PORTS) {
    volume_.Fill(127);
    masterVolume_.Fill(1);
}

SoundPlayer::~SoundPlayer() = default;
SoundPlayer& SoundPlayer::operator=(SoundPlayer&&) = default;

void SoundPlayer::Init(int32_t usePort) {
    GetInstance().Dispose();
    GetInstance().SetPortMax(usePort);
}

void SoundPlayer::Dispose() {
    UiThread::Run([this] {
        const bool suspended = suspended_; // the application is still out of sight
        *this = SoundPlayer();
        // Without this, the next Resume would take the sound for running and never end the pause.
        suspended_ = suspended;
    });
}

void SoundPlayer::Play(const std::shared_ptr<SoundBase>& sound) {
    UiThread::Run([&] {
        // The volume is the type's own or 0, as the master factor is only ever 1 or 0.
        int32_t type = Deref(sound).GetSoundType();
        sound->Play(volume_[type] * masterVolume_[type], mute_[type]);
    });
}

void SoundPlayer::Stop(const std::shared_ptr<SoundBase>& sound) {
    Deref(sound).Stop();
}

void SoundPlayer::SetVolume(int32_t type, int32_t volume) {
    if (type == TYPE_BGM) {
        jingleBgmVolume_ = -1; // what was there before the jingle no longer counts
    }
    volume_[type] = volume;
    ReflectType(type);
}

void SoundPlayer::SetMute(int32_t type, bool mute) {
    mute_[type] = mute;
    ReflectType(type);
}

void SoundPlayer::SetMasterVolume(int32_t type, int32_t volume) {
    type = Mod(type, TYPE_MAX);
    masterVolume_[type] = volume > 0 ? 1 : 0;
    ReflectType(type);
}

void SoundPlayer::ReflectVolumeAndMute() {
    ReflectType(TYPE_BGM);
    ReflectType(TYPE_SE);
}

void SoundPlayer::ReflectType(int32_t type) {
    for (const Port& port : port_) {
        // A port that loops has a sound: SoundOGG::Play sets both and Free clears both.
        if (port.loops && port.sound->GetSoundType() == type) {
            Reflect(*port.sound);
        }
    }
}

void SoundPlayer::Reflect(SoundBase& sound) {
    int32_t type = sound.GetSoundType();
    sound.SetVolume(volume_[type] * masterVolume_[type], mute_[type]);
}

void SoundPlayer::StopAll() {
    for (Port& port : port_) {
        if (port.loops) {
            Free(port);
        }
    }
}

std::vector<std::shared_ptr<SoundBase>> SoundPlayer::GetPlayingList() const {
    std::vector<std::shared_ptr<SoundBase>> list;
    for (const Port& port : port_) {
        if (port.loops) {
            list.push_back(port.sound);
        }
    }
    return list;
}

void SoundPlayer::Suspend() {
    // Only a change of state reaches the platform, so repeated calls do no harm.
    if (!std::exchange(suspended_, true)) {
        platform::PauseSound(true);
    }
}

void SoundPlayer::Resume() {
    if (std::exchange(suspended_, false)) {
        platform::PauseSound(false);
    }
}

void SoundPlayer::PlayJingle(const std::shared_ptr<SoundBase>& sound) {
    // The same sound isn't stopped here, since its own Play starts it over.
    if (auto before = std::exchange(jingle_, sound); before && before != sound) {
        before->Stop();
    }
    if (sound) {
        // If a jingle follows another before the music is back, the music's volume is already 0,
        // so the remembered one is kept. With music at 127, both jingles lead back to 127.
        int32_t volume = jingleBgmVolume_ == -1 ? volume_[TYPE_BGM] : jingleBgmVolume_;
        SetVolume(TYPE_BGM, 0);
        // Must come after SetVolume, which resets this field to -1 for the music.
        jingleBgmVolume_ = volume;
        jingleState_ = JingleState::Play;
        Play(sound);
    } else {
        jingleState_ = JingleState::None;
        if (jingleBgmVolume_ != -1) {
            SetVolume(TYPE_BGM, jingleBgmVolume_);
        }
    }
}

void SoundPlayer::UpdateJingle() {
    constexpr double Pause = 0.999; // before the music comes back
    // A jingle that got no port isn't playing either, so it ends here at the next call and the
    // music still returns.
    if (jingleState_ == JingleState::Play && (!jingle_ || jingle_->GetState() != SoundBase::PLAYING)) {
        jingleState_ = JingleState::End;
        jingle_ = nullptr;
        jingleEndTime_ = platform::Clock::Seconds();
    }
    if (jingleState_ == JingleState::End && platform::Clock::Seconds() - jingleEndTime_ > Pause) {
        PlayJingle(nullptr);
    }
}

void SoundPlayer::SetPortMax(int32_t max) {
    // Fewer ports drop the last ones along with their sounds. Pointers from GetPort or TakePort
    // may not be valid afterwards, and max must not be negative.
    port_.resize(size_t(max));
}

SoundPlayer::Port* SoundPlayer::GetPort(const SoundBase& sound) {
    auto port = std::find_if(port_.begin(), port_.end(),
                             [&](const Port& port) { return port.sound.get() == &sound; });
    return port == port_.end() ? nullptr : &*port;
}

SoundPlayer::Port* SoundPlayer::TakePort(int32_t priority) {
    auto importance = [](const Port& port) { return port.sound ? port.sound->GetPriority() : -1; };
    // Ended sounds keep their ports until now; once freed, these count as -1, below any priority.
    for (Port& port : port_) {
        if (port.sound && !port.component->IsPlaying()) {
            Free(port);
        }
    }
    auto least = std::min_element(port_.begin(), port_.end(), [&](const Port& a, const Port& b) {
        return importance(a) < importance(b);
    });
    // With priorities 2, 0, 1, 0 a new effect of priority 0 gets the second port, the first of the
    // least. If all ports have 2, music of priority 1 gets none.
    if (least == port_.end() || importance(*least) > priority) {
        return nullptr;
    }
    // Components are made on first use, and before Free, which relies on there being one.
    if (!least->component) {
        least->component = std::make_unique<platform::AudioSource>();
    }
    Free(*least);
    return &*least;
}

void SoundPlayer::Free(Port& port) {
    port.component->SetClip(nullptr);
    // This may be the last reference to the sound.
    port.sound = nullptr;
    port.loops = false;
}

} // namespace pelta
