/*
 * Keeps a sound's settings and hands changes to the port it holds in the SoundPlayer. Without a
 * port, a new loop or pitch just waits in its field until SoundOGG::Play reads it.
 */
#include "framework/resources/SoundBase.h"

#include "framework/core/ClassName.h"
#include "framework/core/UiThread.h"
#include "framework/resources/SoundPlayer.h"
#include "platform/engine/Sound.h"

namespace pelta {

SoundBase::SoundBase(std::shared_ptr<const platform::AudioClip> data, int32_t type, int32_t loop)
    : data_(std::move(data)), type_(type), loop_(loop) {}

String SoundBase::ToString() const {
    return Text(u'[', name_, u"] ", ClassName(*this));
}

void SoundBase::Dispose() {
    UiThread::Run([this] {
        // Stopping comes first, as it takes the clip off the port before the sound lets go of it.
        Stop();
        data_ = nullptr;
    });
}

void SoundBase::SetLoop(int32_t loop) {
    loop_ = loop;
    UiThread::Run([this] {
        if (auto* port = SoundPlayer::GetInstance().GetPort(*this)) {
            port->component->SetLoop(loop_ == SoundPlayer::LOOP_INFINITY);
        }
    });
}

void SoundBase::SetPitch(float pitch) {
    pitch_ = pitch;
    UiThread::Run([this] {
        if (auto* port = SoundPlayer::GetInstance().GetPort(*this)) {
            port->component->SetPitch(pitch_);
        }
    });
}

void SoundBase::SetBaseVolume(int32_t volume) {
    baseVolume_ = volume;
    // The sound doesn't keep its type's volume or mute, so the player has to supply both again.
    UiThread::Run([this] { SoundPlayer::GetInstance().Reflect(*this); });
}

} // namespace pelta
