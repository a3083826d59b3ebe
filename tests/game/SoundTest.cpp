// Which sound is heard when, on which channel, and what is left out.
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Button.h"
#include "hud/GameCanvas.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "state/AudioManager.h"
#include "ui/menus/PauseMenu.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"
#include "ui/sound/GameSounds.h"
#include "ui/sound/SoundMix.h"
#include "world/ChurchBell.h"
#include "world/DayNightManager.h"
#include "world/WeatherManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using Hearthforge::AudioManager;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

namespace {

std::shared_ptr<AudioClip> MakeClip(double seconds)
{
    return std::make_shared<AudioClip>("beep", 1, 8000, std::vector<int16_t>(size_t(seconds * 8000)));
}

std::shared_ptr<GameSound> MakeSound(GameSound::Bus bus, int variants = 1)
{
    auto sound = std::make_shared<GameSound>();
    sound->bus = bus;
    for (int i = 0; i < variants; ++i)
        sound->clips.push_back(MakeClip(0.5));
    return sound;
}

// The loudest fifth of a second in dB, so that no sound drowns its neighbours.
double LoudnessOf(const AudioClip& clip)
{
    const std::vector<int16_t>& samples = clip.Samples();
    const size_t window = size_t(clip.Rate()) / 5;
    double energy = 0, most = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        energy += std::pow(samples[i] / 32768.0, 2);
        if (i >= window)
            energy -= std::pow(samples[i - window] / 32768.0, 2);
        most = std::max(most, energy);
    }
    return 10 * std::log10(most / double(window));
}

class Sounds : public testing::Test {
protected:
    static AudioSource& Channel(const char* name)
    {
        return *Find::Object("GameAudio")->FindChild(name)->Get<AudioSource>();
    }

    Play play{"Street"};
};

}

TEST_F(Sounds, AllAreThereAndFitTogether)
{
    const GameSounds& bank = GameAudio::Sounds();
    EXPECT_EQ(bank.All().size(), 38u);
    for (const auto& said : {bank.buyerCheer, bank.buyerRefuse, bank.buyerAccept, bank.sellerKeys})
        EXPECT_FALSE(said->femaleClips.empty());
    for (const auto& work : {bank.cleaning, bank.repairing, bank.building})
        EXPECT_EQ(work->bus, GameSound::Bus::Tool);
    for (const auto& sound : bank.All())
        for (const auto& clips : {sound->clips, sound->femaleClips})
            for (const auto& clip : clips) {
                ASSERT_TRUE(clip);
                SCOPED_TRACE(clip->Name());
                EXPECT_NEAR(LoudnessOf(*clip), -23, 4.5);
                const auto [lowest, highest] = std::ranges::minmax(clip->Samples());
                EXPECT_LT(std::max(-lowest, int(highest)), 31000); // not cut off
                EXPECT_LT(std::abs(clip->Samples().back()), 300);  // it would click
            }
}

TEST_F(Sounds, EveryPressIsAnsweredOnce)
{
    AudioManager& manager = *SceneObject::Create("Sounds")->Add<AudioManager>();
    auto* button = SceneObject::Create("Button")->Add<Button>();
    button->onClick.Add(&manager, [] { AudioManager::Click(); }); // many operations click by themselves
    const size_t before = Audio::VoiceCount();
    button->Press();
    EXPECT_EQ(Audio::VoiceCount(), before + 1);
    button->SetInteractable(false);
    play.RunFor(1);
    button->Press();
    EXPECT_EQ(Audio::VoiceCount(), before);
}

TEST_F(Sounds, VariantsChangeAndCoolDown)
{
    const auto sound = MakeSound(GameSound::Bus::Sfx, 3);
    sound->femaleClips = {MakeClip(1)};
    std::shared_ptr<AudioClip> last;
    for (int i = 0; i < 30; ++i) {
        const std::shared_ptr<AudioClip> clip = sound->Pick(false);
        ASSERT_TRUE(clip);
        EXPECT_NE(clip, last);
        last = clip;
    }
    EXPECT_EQ(sound->Pick(true), sound->femaleClips[0]);
    EXPECT_EQ(sound->Pick(true), sound->femaleClips[0]); // the only one

    sound->femaleClips.clear();
    sound->cooldown = 0.5f;
    play.RunFor(0.2f);
    EXPECT_FALSE(sound->Pick(true));
    play.RunFor(0.4f);
    EXPECT_TRUE(sound->Pick(true));
}

TEST_F(Sounds, OneToolAtATimeUntilItIsStopped)
{
    const auto first = MakeSound(GameSound::Bus::Tool), second = MakeSound(GameSound::Bus::Tool);
    second->cooldown = 10; // what is dropped doesn't count
    GameAudio::Play(first);
    GameAudio::Play(second);
    EXPECT_EQ(Channel("Tool").clip, first->clips[0]);
    GameAudio::StopTool();
    GameAudio::Play(second);
    EXPECT_EQ(Channel("Tool").clip, second->clips[0]);
    EXPECT_TRUE(Channel("Tool").IsPlaying());
}

TEST_F(Sounds, ALineCutsAnotherButNotItself)
{
    const auto hello = MakeSound(GameSound::Bus::Voice), bye = MakeSound(GameSound::Bus::Voice);
    bye->volume = 0.5f;
    GameAudio::Play(hello);
    play.RunFor(0.3f);
    GameAudio::Play(hello);
    EXPECT_GT(Channel("Voice").Time(), 0.2);
    GameAudio::Play(bye);
    EXPECT_EQ(Channel("Voice").clip, bye->clips[0]);
    EXPECT_EQ(Channel("Voice").Time(), 0);
    EXPECT_FLOAT_EQ(Channel("Voice").volume, 0.5f * GameAudio::Mix().voice);
}

TEST_F(Sounds, WordsAreHeardAboveLoudWork)
{
    const auto work = Content::Load<AudioMixerGroup>("LoudWork");
    GameAudio::PlayVoice(MakeClip(1), 1);
    play.RunFor(0.5f);
    EXPECT_FLOAT_EQ(work->volume, 0.5f);
    play.RunFor(1);
    EXPECT_FLOAT_EQ(work->volume, 1);
}

TEST_F(Sounds, ThePlaceDecidesWhetherAndWhereItIsHeard)
{
    for (AudioListener* other : Find::All<AudioListener>(true))
        other->Destroy();
    SceneObject* ears = SceneObject::Create("ears");
    ears->Add<AudioListener>();
    const auto sound = MakeSound(GameSound::Bus::Sfx);
    GameAudio::PlayAt(sound, {25, 0, 0});
    for (int i = 0; i < 5; ++i)
        GameAudio::PlayAt(sound, {float(15 + i), 0, 0});
    EXPECT_EQ(Channel("World0").Object().Position().x, 19); // the fifth
    EXPECT_EQ(Channel("World1").Object().Position().x, 16);
    EXPECT_EQ(Channel("World3").Object().Position().x, 18);
}

TEST_F(Sounds, MoneySoundsDontPileUp)
{
    auto* manager = SceneObject::Create("Sounds")->Add<AudioManager>();
    GameSounds& bank = manager->Sounds();
    bank.coin = MakeSound(GameSound::Bus::UI);
    bank.moneyEarned = MakeSound(GameSound::Bus::UI);
    bank.experience = MakeSound(GameSound::Bus::UI);
    bank.saleSuccess = MakeSound(GameSound::Bus::UI);
    const auto wasHeard = [](const std::shared_ptr<GameSound>& sound) { return sound->lastIndex >= 0; };

    manager->Play_MoneyEarned();
    manager->Play_Experience();
    play.RunFor(0.1f);
    manager->Play_audioClip_Coin();
    manager->Play_SaleSuccess();
    play.RunFor(0.2f);
    manager->Play_SaleSuccess(); // in place of the one that is still to come
    play.RunFor(0.2f);
    EXPECT_TRUE(wasHeard(bank.moneyEarned));
    EXPECT_FALSE(wasHeard(bank.coin));
    EXPECT_FALSE(wasHeard(bank.experience));
    EXPECT_FALSE(wasHeard(bank.saleSuccess));

    manager->Play_Experience();
    play.RunFor(0.2f);
    EXPECT_TRUE(wasHeard(bank.experience));
    EXPECT_TRUE(wasHeard(bank.saleSuccess));
}

TEST(TownSounds, RainIsHeardOnTheStreetAndOnARoofAndAPauseIsSilent)
{
    Play play("Gameplay", Experienced("v1"));
    play.RunFor(2);
    const auto isHeard = [](const char* loop) {
        return Find::Object("Town sounds")->FindChild(loop)->Get<AudioSource>()->IsPlaying();
    };
    HeroPlayerScript::Instance->StandAt({-100, 10.3f, 155}, 0);
    WeatherManager& weather = *Find::First<WeatherManager>();
    weather.SetRain(false);
    play.RunFor(1);
    EXPECT_FALSE(isHeard("Rain") || isHeard("Roof"));
    weather.SetRain(true);
    play.RunFor(1);
    EXPECT_TRUE(isHeard("Rain") && !isHeard("Roof"));

    SceneObject* roof = SceneObject::CreateTemplate("roof");
    roof->Add<BoxCollider>()->size = {9, 0.1f, 9};
    roof->Instantiate(Vec3(-100, 14, 155), Quat(1, 0, 0, 0));
    play.RunFor(1);
    EXPECT_TRUE(isHeard("Roof") && !isHeard("Rain"));

    EXPECT_GT(Audio::ListenerVolume(), 0);
    Find::First<PauseMenu>()->PauseGame();
    play.RunFor(2);
    EXPECT_EQ(Audio::ListenerVolume(), 0);
    EXPECT_TRUE(play.Press("ResumeGame"));
    EXPECT_GT(Audio::ListenerVolume(), 0);
}

TEST(TownSounds, ACarsDoorIsHeardAndTheBellNotEachHour)
{
    Play play("Gameplay", Experienced("v1", {{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}}));
    play.RunFor(2);
    const auto isHeard = [&play](const GameSound& sound, const auto& cause) {
        const double before = sound.lastPlayed;
        cause();
        play.RunFor(1);
        return sound.lastPlayed != before;
    };
    const GameSound& door = *GameCanvas::Instance->carDoor;
    EXPECT_TRUE(isHeard(door, [] { Play::GetInto("car3_1"); }));
    EXPECT_TRUE(isHeard(door, [] { GameCanvas::Instance->ExitCar(); }));

    const GameSound& bell = *Find::First<ChurchBell>()->stroke;
    const auto rings = [&](int hour) {
        DayNightManager::Instance->time = float(hour) * 3600 - 60;
        play.RunFor(0.1f);
        return isHeard(bell, [] {});
    };
    EXPECT_FALSE(rings(11));
    EXPECT_TRUE(rings(12));
}
