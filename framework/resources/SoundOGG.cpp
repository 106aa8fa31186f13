/*
 * Plays a recorded clip through a port borrowed from the SoundPlayer. Play takes the port, ties
 * the sound to it and sets up its component; the other methods look the port up again by the
 * sound, so without one they change nothing. The work on ports runs on the UI thread, whichever
 * thread calls.
 */
#include "framework/resources/SoundOGG.h"

#include "framework/core/Config.h"
#include "framework/core/Graph.h"
#include "framework/core/UiThread.h"
#include "framework/resources/SoundPlayer.h"
#include "platform/engine/Sound.h"

namespace pelta {

std::shared_ptr<SoundOGG> SoundOGG::Load(StringView file) {
    // "bgm.ogg" becomes "bgm"; a name without a dot stays whole, because rfind then gives npos.
    std::string name = ToUtf8(file.substr(0, file.rfind(u'.')));
    auto clip = UiThread::Run([&] { return platform::AudioClip::Load(name); });
    return std::make_shared<SoundOGG>(std::move(clip), SoundPlayer::TYPE_SE, SoundPlayer::LOOP_NONE);
}

void SoundOGG::Play(int32_t volume, bool mute) {
    UiThread::Run([=, this] {
        SoundPlayer& player = SoundPlayer::GetInstance();
        SoundPlayer::Port* port = player.GetPort(*this);
        // A sound that is still playing keeps its port and only jumps back to the start, so it
        // can't lose its place to another one.
        if (port && port->component->IsPlaying()) {
            SetVolume(volume, mute);
            port->component->SetTime(0);
            return;
        }
        // The sound may have ended and still hold a port; giving it back keeps a sound from
        // holding two.
        Stop();
        // A muted effect would only use up a port. Muted music takes one all the same, so that it
        // can become audible later.
        if (!data_ || (mute && type_ == SoundPlayer::TYPE_SE)) {
            return;
        }
        // Set before TakePort, which compares it now and reads it again whenever a later sound
        // wants this port.
        priority_ = loop_ != SoundPlayer::LOOP_NONE  ? MAX_PRIORITY
                    : type_ == SoundPlayer::TYPE_BGM ? NORM_PRIORITY
                                                     : MIN_PRIORITY;
        port = player.TakePort(priority_);
        if (!port) {
            return;
        }
        // Has to precede SetVolume, which finds the port through this pointer.
        port->sound = shared_from_this();
        port->loops = loop_ != SoundPlayer::LOOP_NONE;
        port->component->SetClip(data_);
        port->component->SetLoop(port->loops);
        port->component->SetPitch(pitch_);
        SetVolume(volume, mute);
        port->component->Play();
    });
}

void SoundOGG::SetVolume(int32_t volume, bool mute) {
    UiThread::Run([=, this] {
        if (auto* port = SoundPlayer::GetInstance().GetPort(*this)) {
            port->component->SetVolume(mute ? 0
                                            : Gain(volume) * float(baseVolume_) / SoundPlayer::MAX_VOLUME);
        }
    });
}

float SoundOGG::Gain(int32_t volume) const {
    if (Config::ENGINE_EDITOR) {
        volume = volume * 10 / 100; // a developer hears it all day
    }
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
        // Desktop speakers are loud: the lower steps rise slowly, and only the highest one is full.
        return volume < SoundPlayer::MAX_VOLUME ? Graph::Easing(0.0f, 0.6f, 204.0f, float(volume), -50.0f)
                                                : 1.0f;
    }
    // Volume 127 gives about 0.5, and a base volume of 51 then brings it down to about 0.1.
    return float(volume) / SoundPlayer::MAX_VOLUME;
}

void SoundOGG::Stop() {
    UiThread::Run([this] {
        if (auto* port = SoundPlayer::GetInstance().GetPort(*this)) {
            SoundPlayer::GetInstance().Free(*port);
        }
    });
}

int32_t SoundOGG::GetState() const {
    return UiThread::Run([this] {
        if (!data_) {
            return NO_DATA;
        }
        const SoundPlayer::Port* port = SoundPlayer::GetInstance().GetPort(*this);
        // A sound that was never started, or found no port, counts as paused too.
        return port && port->component->IsPlaying() ? PLAYING : PAUSED;
    });
}

} // namespace pelta
