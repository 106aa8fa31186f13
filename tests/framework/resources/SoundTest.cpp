/*
 * Checks which sounds the player lets play, how loud they are, and what volume, mute, a jingle or
 * a suspended application does to them. The fixture loads sounds from a packaged file, plays them
 * through the single SoundPlayer and asks a sound for its state or its port for the volume. Ports
 * are few, so the order of playing decides what is heard. The clock is held, and a test advances
 * it to let time pass after a jingle.
 */
#include <gtest/gtest.h>

#include "framework/resources/SoundOGG.h"
#include "framework/resources/SoundPlayer.h"
#include "platform/engine/Clock.h"
#include "platform/engine/Sound.h"
#include "tests/shared/PackagedSound.h"

namespace pelta {
namespace {

class SoundTest : public testing::Test {
protected:
    SoundTest() { platform::Clock::Hold(0); }

    // Loads a new object on each call, so two effects from the same file take two ports.
    std::shared_ptr<SoundBase> Make(int32_t type, int32_t loop = SoundPlayer::LOOP_NONE) {
        auto sound = SoundOGG::Load(packaged.File() + u".mld");
        sound->SetSoundType(type);
        sound->SetLoop(loop);
        return sound;
    }
    std::shared_ptr<SoundBase> Music() { return Make(SoundPlayer::TYPE_BGM, SoundPlayer::LOOP_INFINITY); }
    std::shared_ptr<SoundBase> Effect() { return Make(SoundPlayer::TYPE_SE); }
    std::shared_ptr<SoundBase> Played(std::shared_ptr<SoundBase> sound) {
        player.Play(sound);
        return sound;
    }
    static bool IsPlaying(const std::shared_ptr<SoundBase>& sound) {
        return sound->GetState() == SoundBase::PLAYING;
    }
    // How loud a sound is, or -1 when it isn't heard.
    float Loudness(const std::shared_ptr<SoundBase>& sound) {
        // A muted sound can hold a port and give 0, which is not the same as having none.
        SoundPlayer::Port* port = player.GetPort(*sound);
        return port ? port->component->Volume() : -1;
    }

    PackagedSound packaged{60};
    // Init has to renew this instance in place, as the last test goes on using the reference after
    // it.
    SoundPlayer& player = SoundPlayer::GetInstance();
};

TEST_F(SoundTest, ImportantSoundsTakeThePortsOfOthers) {
    auto first = Played(Effect()), second = Played(Effect());
    Played(Effect());
    Played(Effect());
    Played(second); // again: no port more
    EXPECT_TRUE(IsPlaying(first));

    // The four ports are taken, so the oldest effect gives way.
    auto fifth = Played(Effect());
    EXPECT_FALSE(IsPlaying(first));
    EXPECT_TRUE(IsPlaying(fifth));

    std::vector<std::shared_ptr<SoundBase>> music;
    for (int i = 0; i < 4; i++) {
        music.push_back(Played(Music()));
    }
    // Music has pushed out the effects. An effect can't take a port from music, but more music
    // can, and again the oldest gives way.
    EXPECT_EQ(player.GetPlayingList().size(), 4u);
    EXPECT_FALSE(IsPlaying(fifth));
    EXPECT_FALSE(IsPlaying(Played(Effect())));
    EXPECT_TRUE(IsPlaying(Played(Music())));
    EXPECT_FALSE(IsPlaying(music[0]));
}

TEST_F(SoundTest, MusicFollowsItsVolumeAndStopsWhateverBecameOfIt) {
    player.SetVolume(SoundPlayer::TYPE_BGM, 255);
    auto music = Played(Music());
    // 128 / 255 is 0.502; the type's volume of 255 leaves it unchanged.
    music->SetBaseVolume(128);
    EXPECT_NEAR(Loudness(music), 0.502, 0.001);
    player.SetMute(SoundPlayer::TYPE_BGM, true);
    EXPECT_EQ(Loudness(music), 0);
    player.SetMute(SoundPlayer::TYPE_BGM, false);
    // A factor of its own: GetVolume still tells 255, and the loudness returns with 1.
    player.SetMasterVolume(SoundPlayer::TYPE_BGM, 0);
    EXPECT_EQ(Loudness(music), 0);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 255);
    player.SetMasterVolume(SoundPlayer::TYPE_BGM, 1);
    EXPECT_NEAR(Loudness(music), 0.502, 0.001);

    // StopAll must also stop music that no longer loops, and cope with a sound disposed while
    // playing and then played again.
    music->SetLoop(SoundPlayer::LOOP_NONE);
    auto other = Played(Music());
    other->Dispose();
    EXPECT_EQ(other->GetState(), SoundBase::NO_DATA);
    player.Play(other);
    player.StopAll();
    EXPECT_FALSE(IsPlaying(music));
    EXPECT_TRUE(player.GetPlayingList().empty());
}

TEST_F(SoundTest, AMutedEffectIsntStartedAndMutedMusicIs) {
    player.SetMute(SoundPlayer::TYPE_BGM, true);
    player.SetMute(SoundPlayer::TYPE_SE, true);
    EXPECT_EQ(Loudness(Played(Effect())), -1);
    EXPECT_EQ(Loudness(Played(Music())), 0);
}

TEST_F(SoundTest, AJingleSilencesTheMusicUntilASecondAfterIt) {
    player.SetVolume(SoundPlayer::TYPE_BGM, 255);
    auto music = Played(Music());
    auto jingle = Effect();
    player.PlayJingle(jingle);
    // Applying the volumes again must not bring the music back during the jingle.
    player.ReflectVolumeAndMute();
    player.UpdateJingle();
    EXPECT_EQ(Loudness(music), 0);
    EXPECT_TRUE(IsPlaying(jingle));

    jingle->Stop();
    // Lets the player notice the end at time 0, before the clock moves: at 0.99 the music is still
    // silent, at 1.01 it is back.
    player.UpdateJingle();
    platform::Clock::Advance(0.99);
    player.UpdateJingle();
    EXPECT_EQ(Loudness(music), 0);
    platform::Clock::Advance(0.02);
    player.UpdateJingle();
    EXPECT_EQ(Loudness(music), 1);

    // A volume chosen meanwhile stays.
    player.PlayJingle(jingle);
    player.SetVolume(SoundPlayer::TYPE_BGM, 51);
    // Ends the jingle without the second of silence; the music returns at 51 / 255 = 0.2.
    player.PlayJingle(nullptr);
    EXPECT_FALSE(IsPlaying(jingle));
    EXPECT_NEAR(Loudness(music), 0.2, 0.001);
}

TEST_F(SoundTest, SoundsWaitWhileTheApplicationIsOutOfSight) {
    PackagedSound shortSound{0.05};
    auto effect = SoundOGG::Load(shortSound.File() + u".ogg");
    player.Suspend();
    player.Play(effect);
    // Real time, longer than the sound lasts, so if it still plays it has waited.
    usleep(200000);
    EXPECT_TRUE(IsPlaying(effect));
    player.Resume();
    while (IsPlaying(effect)) {
        usleep(1000);
    }
}

TEST_F(SoundTest, AFileThatIsntThereIsSilent) {
    // A missing file gives a sound without data, which Play accepts.
    auto sound = Played(SoundOGG::Load(u"no/such.ogg"));
    EXPECT_EQ(sound->GetState(), SoundBase::NO_DATA);
}

TEST_F(SoundTest, APlayerCanBeginAnew) {
    auto music = Played(Music());
    player.SetVolume(SoundPlayer::TYPE_BGM, 10);
    player.Suspend();
    // Stops what is playing and puts the volume back to 127, besides setting the number of ports.
    SoundPlayer::Init(2);
    EXPECT_FALSE(IsPlaying(music));
    EXPECT_EQ(player.GetPortMax(), 2);
    EXPECT_EQ(player.GetVolume(SoundPlayer::TYPE_BGM), 127);
    player.Resume();
    EXPECT_TRUE(IsPlaying(Played(music))) << "the application has come back";
}

} // namespace
} // namespace pelta
