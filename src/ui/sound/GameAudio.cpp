#include "ui/sound/GameAudio.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"
#include "engine/ui/Button.h"
#include "ui/sound/GameSound.h"
#include "ui/sound/GameSounds.h"
#include "ui/sound/SoundMix.h"

KIND(GameAudio, Component) {}

static const StartupHook hook(StartupMoment::AfterFirstScene, 0, &GameAudio::Create);

Ref<GameAudio> GameAudio::instance;
ContentRequest GameAudio::reading;
std::shared_ptr<GameSounds> GameAudio::bank;
std::shared_ptr<SoundMix> GameAudio::mix;

void GameAudio::Create()
{
    if (instance)
        return;
    SceneObject* object = SceneObject::Create("GameAudio");
    object->KeepAcrossScenes();
    object->Add<GameAudio>();
}

void GameAudio::OnCreated()
{
    instance = this;
    ui = MakeChannel("UI", PriorityUI);
    voice = MakeChannel("Voice", PriorityVoice);
    sfx = MakeChannel("Sfx", PrioritySfx);
    tool = MakeChannel("Tool", PriorityTool);
    for (int i = 0; i < WorldPoolSize; ++i) {
        AudioSource* channel = MakeChannel("World" + std::to_string(i), PriorityWorld);
        channel->isPositional = true;
        channel->minDistance = 1.5f;
        channel->maxDistance = WorldMaxDistance;
        world[size_t(i)] = channel;
    }
    loudWork = Content::Load<AudioMixerGroup>("LoudWork");
    reading = Content::Request<GameSounds>("GameSounds");
    bank.reset();
    Button::onAnyPress.Add(this, [] { Play(Sounds().buttonClick); }); // its cooldown swallows a second one
}

void GameAudio::OnFrame()
{
    constexpr float BehindWords = 0.5f, FadeSeconds = 0.4f;
    if (loudWork)
        loudWork->volume = Space::MoveTowards(loudWork->volume, voice->IsPlaying() ? BehindWords : 1,
                                              Clock::UnscaledFrame() / FadeSeconds);
}

AudioSource* GameAudio::MakeChannel(const std::string& name, int priority)
{
    AudioSource* channel = SceneObject::Create(name, &Object())->Add<AudioSource>();
    channel->priority = priority;
    return channel;
}

GameSounds& GameAudio::Sounds()
{
    if (!bank) {
        reading.Wait();
        bank = reading.Get<GameSounds>();
    }
    if (!bank)
        bank = std::make_shared<GameSounds>();
    return *bank;
}

SoundMix& GameAudio::Mix()
{
    if (!mix)
        mix = Content::Load<SoundMix>("SoundMix");
    if (!mix)
        mix = std::make_shared<SoundMix>();
    return *mix;
}

// Over all else that the channel plays.
static void PlayOver(AudioSource& channel, const GameSound& sound, const std::shared_ptr<AudioClip>& clip,
                     float volume = 1)
{
    channel.pitch = sound.Pitch();
    channel.PlayOneShot(clip, volume * sound.volume * GameAudio::Mix().Bus(sound.bus));
}

void GameAudio::Play(const std::shared_ptr<GameSound>& sound, bool female)
{
    if (!instance || !sound || (sound->bus == GameSound::Bus::Tool && instance->tool->IsPlaying()))
        return;
    const std::shared_ptr<AudioClip> clip = sound->Pick(female);
    if (!clip)
        return;
    switch (sound->bus) {
    case GameSound::Bus::Tool:
        instance->tool->clip = clip;
        instance->tool->volume = sound->volume * Mix().tools;
        instance->tool->Play();
        break;
    case GameSound::Bus::Voice:
        PlayVoice(clip, sound->volume);
        break;
    case GameSound::Bus::UI:
    case GameSound::Bus::Sfx:
        PlayOver(sound->bus == GameSound::Bus::UI ? *instance->ui : *instance->sfx, *sound, clip);
    }
}

void GameAudio::PlayAt(const std::shared_ptr<GameSound>& sound, const Vec3& position)
{
    if (!instance || !sound)
        return;
    const SceneObject* ears = instance->Listener();
    if (ears && glm::distance(ears->Position(), position) > WorldMaxDistance)
        return;
    const std::shared_ptr<AudioClip> clip = sound->Pick(false);
    if (!clip)
        return;
    AudioSource& channel = *instance->world[instance->nextWorld];
    instance->nextWorld = (instance->nextWorld + 1) % WorldPoolSize;
    channel.Object().SetPosition(position);
    PlayOver(channel, *sound, clip);
}

void GameAudio::PlayFrom(AudioSource& source, const std::shared_ptr<GameSound>& sound, float volume)
{
    if (const std::shared_ptr<AudioClip> clip = sound ? sound->Pick(false) : nullptr)
        PlayOver(source, *sound, clip, volume);
}

void GameAudio::PlayVoice(const std::shared_ptr<AudioClip>& clip, float volume)
{
    if (!instance || !clip)
        return;
    AudioSource& channel = *instance->voice;
    if (channel.clip == clip && channel.IsPlaying())
        return;
    channel.clip = clip;
    channel.volume = volume * Mix().voice;
    channel.Play();
}

void GameAudio::StopTool()
{
    if (instance)
        instance->tool->Stop();
}

SceneObject* GameAudio::Listener()
{
    if (listener && listener->IsActive())
        return listener.Get();
    const double now = Clock::RealTime();
    if (now < nextListenerSearch)
        return nullptr;
    const AudioListener* found = Find::First<AudioListener>();
    listener = found ? &found->Object() : nullptr;
    if (!found)
        nextListenerSearch = now + 1;
    return listener.Get();
}
