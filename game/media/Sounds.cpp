/*
 * Plays music and effects by number and silences the music for a jingle. SoundPlay sorts a request
 * into music or effect; for a jingle it mutes the music first and then hands the effect to PlaySe.
 * The jingle and its countdown are shared state: UpdateJingle has to be called again and again, or
 * the music stays at volume 0 once a jingle has ended.
 */
#include "game/media/Sounds.h"

#include "framework/core/Log.h"
#include "framework/resources/SoundBase.h"
#include "framework/resources/SoundPlayer.h"
#include "game/media/Resources.h"
#include "game/state/CompanyState.h"
#include "game/state/FlowState.h"

namespace game {

using namespace pelta;

namespace {

constexpr int32_t JingleWait = 20; // updates until the music is back

bool IsPlaying(const SoundBase& sound) {
    return sound.GetState() == SoundBase::PLAYING;
}

// At most one piece of music plays; the one that plays already goes on.
void PlayBgm(int32_t number) {
    const auto music = Resources::GetSound(number);
    if (!music || IsPlaying(*music)) {
        return;
    }
    SoundPlayer& player = SoundPlayer::GetInstance();
    for (const auto& playing : player.GetPlayingList()) {
        if (playing->GetSoundType() == SoundPlayer::TYPE_BGM) {
            player.Stop(playing);
        }
    }
    player.Play(music);
}

std::shared_ptr<SoundBase> GetEffect(int32_t number) {
    // Effects follow the music in one numbering: with BgmMax at 7, effect 1 is sound 8.
    return Resources::GetSound(Resources::BgmMax + number);
}

// A sound that can't be read is only not heard: news that begin with it are still told.
template <class F> void Hear(F play) {
    try {
        play();
    } catch (const std::exception& error) {
        Log::Error(u"a sound", error);
    }
}

} // namespace

void Sounds::SoundPlay(int32_t kind, int32_t number, int32_t mode) {
    // The number -1 has to be replaced before PlayBgm, which would look it up as a sound. The tune
    // found is also stored in FlowState.
    if (kind == Music && number == OfficeTune) {
        number = FlowState::SoundBGM = CompanyState::KaishaOffice;
    }
    Hear([&] {
        if (kind == Music) {
            PlayBgm(number);
        } else if (kind == Effect) {
            const auto sound = GetEffect(number);
            if (sound && (mode == 1 || number == GoodNews || number == BadNews)) {
                SetJingle(sound, JingleWait);
            }
            PlaySe(number);
        }
    });
}

void Sounds::PlaySe(int32_t effect) {
    Hear([effect] {
        const auto sound = GetEffect(effect);
        if (sound && !IsPlaying(*sound)) {
            SoundPlayer::GetInstance().Play(sound);
        }
    });
}

void Sounds::SetJingle(std::shared_ptr<SoundBase> sound, int32_t wait) {
    jingle_ = std::move(sound);
    jingleWait_ = wait;
    SoundPlayer::GetInstance().SetMasterVolume(SoundPlayer::TYPE_BGM, jingle_ ? 0 : SoundPlayer::MAX_VOLUME);
}

void Sounds::UpdateJingle() {
    bool ended =
        jingle_ && (jingle_->GetState() == SoundBase::PAUSED || jingle_->GetState() == SoundBase::NO_DATA);
    // The wait counts down only after the sound has ended, as && skips the decrement until then.
    // From 20, twenty updates count down to 0 and the next one brings the music back.
    if (ended && jingleWait_-- <= 0) {
        SetJingle(nullptr, 0);
    }
}

} // namespace game
