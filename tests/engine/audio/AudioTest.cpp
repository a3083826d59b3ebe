// Sounds run on the clock: what counts as playing must be right without a sound device too.
#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"

#include <gtest/gtest.h>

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
