/*
 * Checks which sounds are heard, and how loudly, when the game asks for music and effects.
 * Requests go through Sounds, which looks the sound up in Resources and plays it on a port of
 * SoundPlayer; the tests read the state of the sound and the volume of the port's source. The
 * device's frames carry the silence after a news effect forward. The last test reads the packaged
 * music files directly and needs no device.
 */
#include "game/media/Sounds.h"

#include <sndfile.h>

#include <fstream>
#include <numeric>

#include "framework/resources/ResourceManager.h"
#include "framework/resources/SoundBase.h"
#include "framework/resources/SoundPlayer.h"
#include "game/media/Resources.h"
#include "game/state/CompanyState.h"
#include "game/state/FlowState.h"
#include "platform/engine/Folders.h"
#include "platform/engine/Headless.h"
#include "platform/engine/Sound.h"
#include "tests/shared/OpenWith.h"
#include "tests/shared/TemporaryHome.h"

namespace game {
namespace {

using namespace pelta;

class SoundsTest : public platform::HomeTest {
protected:
    SoundsTest() {
        OpenWith(device);
        Resources::LoadSound();
        platform::PauseSound(true); // the shortest effect would be over before a busy machine looks at it
    }
    static bool IsPlaying(int32_t sound) {
        return Deref(Resources::GetSound(sound)).GetState() == SoundBase::PLAYING;
    }
    // Goes from the sound's number to the port that plays it and on to its audio source, so the
    // sound must have been played before.
    static platform::AudioSource& Voice(int32_t sound) {
        return *Deref(SoundPlayer::GetInstance().GetPort(Deref(Resources::GetSound(sound)))).component;
    }

    platform::Headless device;
};

TEST_F(SoundsTest, OnePieceOfMusicPlaysAndGoesOnWhenAskedForAgain) {
    CompanyState::KaishaOffice = 2;
    // With -1 the office chooses the tune: KaishaOffice is 2, so sound 2 plays.
    Sounds::SoundPlay(Sounds::Music, -1);
    EXPECT_EQ(FlowState::SoundBGM, 2);
    EXPECT_TRUE(IsPlaying(2));
    // Moved ahead, so that a restart by the next request would show as a time below 3.
    Voice(2).SetTime(3);
    Sounds::SoundPlay(Sounds::Music, 2);
    EXPECT_GE(Voice(2).Time(), 3) << "it began anew";

    Sounds::SoundPlay(Sounds::Music, 4);
    EXPECT_TRUE(IsPlaying(4));
    EXPECT_FALSE(IsPlaying(2));
    EXPECT_EQ(FlowState::SoundBGM, 2);
    Sounds::SoundPlay(Sounds::Effect, 3);
    // Effects are numbered after the music, 7 places on: effect 3 is sound 10, and effect 1 in the
    // next test is sound 8.
    EXPECT_TRUE(IsPlaying(4) && IsPlaying(10));
}

TEST_F(SoundsTest, MusicIsSilentForTheNewsAndComesBack) {
    Sounds::SoundPlay(Sounds::Music, 0);
    const float before = Voice(0).Volume();
    ASSERT_GT(before, 0);
    Sounds::SoundPlay(Sounds::Effect, 3);
    Sounds::PlaySe(Sounds::GoodNews); // by itself it lets the music go on
    EXPECT_EQ(Voice(0).Volume(), before);
    EXPECT_TRUE(IsPlaying(8));
    // The same effect as before, but asked for through SoundPlay, which silences the music.
    Sounds::SoundPlay(Sounds::Effect, 1);
    device.Frames(5, 0.05);
    EXPECT_EQ(Voice(0).Volume(), 0);
    // The music is turned down, not stopped, so it can go on from where it is.
    EXPECT_TRUE(IsPlaying(0));

    // Stopped by hand, because the sound is paused in this fixture and the effect wouldn't end by
    // itself. The music stays silent for twenty more frames and is back two frames later.
    Resources::GetSound(8)->Stop();
    device.Frames(20, 0.05);
    EXPECT_EQ(Voice(0).Volume(), 0);
    device.Frames(2, 0.05);
    EXPECT_EQ(Voice(0).Volume(), before);
    // The third argument makes an effect news that otherwise leaves the music alone.
    Sounds::SoundPlay(Sounds::Effect, 4, 1);
    EXPECT_EQ(Voice(0).Volume(), 0) << "any effect can be news";
}

// What happens with the sound happens all the same.
TEST_F(SoundsTest, ASoundThatCantBeReadIsOnlyNotHeard) {
    // The process number keeps test runs at the same time from using one another's file in the
    // shared package folder.
    const std::string name = "broken-" + std::to_string(getpid());
    const auto file = platform::PackageFolder() / "sound" / (name + ".ogg");
    std::ofstream(file) << "no sound";
    ResourceManager& set = *Resources::resSound_;
    // Points the whole set at the unreadable file. The sounds already loaded are dropped next, or
    // they would be played without the file being read.
    set.SetLoadFileList(ResourceManager::RES_SOUND, std::vector<String>(set.sound.size(), ToUtf16(name)));
    set.sound.assign(set.sound.size(), nullptr);
    // Shows that loading does fail here. The two SoundPlay calls after it meet the same file and
    // must not let the exception out.
    EXPECT_THROW(Resources::GetSound(Resources::BgmMax), std::exception);
    Sounds::SoundPlay(Sounds::Music, Sounds::StageTune);
    Sounds::SoundPlay(Sounds::Effect, Sounds::GoodNews);
    std::filesystem::remove(file);
}

// Music begins anew where it ends: it must not have died away until then.
TEST(MusicTest, LastsUntilItsEnd) {
    for (const char* name : {"office0", "office1", "office2", "title", "stage", "expo", "challenge"}) {
        SF_INFO info{};
        SNDFILE* file = sf_open((platform::PackageFolder() / "sound" / (std::string(name) + ".ogg")).c_str(),
                                SFM_READ, &info);
        ASSERT_TRUE(file) << name;
        // A frame holds one sample for each channel, and sf_readf_float counts in frames, so the
        // buffer needs frames times channels.
        std::vector<float> samples(size_t(info.frames * info.channels));
        sf_readf_float(file, samples.data(), info.frames);
        sf_close(file);
        // The root mean square of the samples. The start value 0.0 makes the sum a double.
        const auto strength = [](std::span<const float> part) {
            return std::sqrt(std::inner_product(part.begin(), part.end(), part.begin(), 0.0) /
                             double(part.size()));
        };
        // Counted in samples of all channels: 44100 a second in stereo gives 44100 for half a
        // second.
        const size_t halfSecond = size_t(info.samplerate * info.channels / 2);
        // The last half second must have more than half the strength of the whole piece, which a
        // fade to silence wouldn't reach.
        EXPECT_GT(strength(std::span(samples).last(halfSecond)), strength(samples) / 2) << name;
    }
}

} // namespace
} // namespace game
