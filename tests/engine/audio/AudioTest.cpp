// Sounds run on the clock: what counts as playing must be right without a sound device too.
#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <thread>

namespace {

std::shared_ptr<AudioClip> MakeClip(double seconds)
{
    return std::make_shared<AudioClip>("beep", 1, 8000, std::vector<int16_t>(size_t(seconds * 8000)));
}

void RunFor(double seconds)
{
    for (double time = 0; time < seconds - 0.001; time += 0.05)
        Loop::RunFrame(0.05);
}

}

// The device is a file: without its folder there is none, and a full disk takes it away. This test comes
// first, since a process chooses its kind of device once.
TEST(Audio, ReturnsWithItsDevice)
{
    std::string name = std::filesystem::temp_directory_path() / "sound-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data()), card = folder / "card";
    std::ofstream(folder / "settings") << "[wave]\nfile = " << (card / "heard.wav").string() << "\n";
    setenv("ALSOFT_CONF", (folder / "settings").c_str(), 1);
    setenv("ALSOFT_DRIVERS", "wave", 1);
    const auto isHeard = [&] {
        std::filesystem::resize_file(card / "heard.wav", 0);
        for (int i = 0; i < 100; ++i) {
            RunFor(0.1);
            std::this_thread::sleep_for(std::chrono::milliseconds(10)); // the card's own time
            std::ifstream file(card / "heard.wav", std::ios::binary);
            const std::string sound(std::istreambuf_iterator<char>(file), {});
            if (sound.find_first_not_of('\0', 100) != sound.npos)
                return true;
        }
        return false;
    };

    auto* source = SceneObject::Create("siren")->Add<AudioSource>();
    source->clip = std::make_shared<AudioClip>("siren", 1, 8000, std::vector<int16_t>(8000, 20000));
    source->isLooping = true;
    source->Play();
    RunFor(1);
    std::filesystem::create_directory(card);
    std::ofstream(card / "heard.wav");
    EXPECT_TRUE(isHeard());

    std::signal(SIGXFSZ, SIG_IGN);
    rlimit former;
    getrlimit(RLIMIT_FSIZE, &former);
    const rlimit full{0, former.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_FALSE(isHeard());
    setrlimit(RLIMIT_FSIZE, &former);
    EXPECT_TRUE(isHeard());
    source->Object().Destroy();
    std::filesystem::remove_all(folder);
}

TEST(Audio, ASourcePlaysToItsEndAndBearsPauses)
{
    auto* source = SceneObject::Create("horn")->Add<AudioSource>();
    source->clip = MakeClip(1);
    source->Play();
    RunFor(0.05);
    EXPECT_EQ(source->Time(), 0); // the first frame lets its very beginning be heard
    RunFor(0.5);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->Time(), 0.5, 0.01);

    Audio::SetPaused(true); // the device sleeps: nothing has ended
    RunFor(5);
    EXPECT_TRUE(source->IsPlaying());
    Audio::SetPaused(false);
    RunFor(0.6);
    EXPECT_FALSE(source->IsPlaying());

    source->isLooping = true;
    source->Play();
    RunFor(0.25);
    source->pitch = 2;
    RunFor(0.2);
    EXPECT_NEAR(source->Time(), 0.6, 0.01);
    RunFor(3);
    EXPECT_TRUE(source->IsPlaying());
    source->Object().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST(Audio, OneShotsOverlap)
{
    auto* source = SceneObject::Create("coins")->Add<AudioSource>();
    source->PlayOneShot(MakeClip(0.3));
    RunFor(0.1);
    source->PlayOneShot(MakeClip(0.3));
    EXPECT_EQ(Audio::VoiceCount(), 2u);
    RunFor(0.3);
    EXPECT_EQ(Audio::VoiceCount(), 1u);
    source->Stop();
    EXPECT_EQ(Audio::VoiceCount(), 0u);
}

TEST(Audio, ManyPressesInAPauseAreHeardAsOneAfterIt)
{
    auto* source = SceneObject::Create("buttons")->Add<AudioSource>();
    const auto click = MakeClip(0.1), coin = MakeClip(0.3);
    EXPECT_FALSE(Audio::SetPaused(true));
    source->PlayOneShot(coin);
    for (int i = 0; i < 50; ++i) {
        source->PlayOneShot(click);
        RunFor(0.05);
    }
    EXPECT_TRUE(Audio::SetPaused(false));
    EXPECT_EQ(Audio::VoiceCount(), 2u);
}
