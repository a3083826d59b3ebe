// Plays the game's sounds: on one channel for each bus, and in the world on four more that take turns. Made
// once after the first scene, it outlives all scenes; without it, or without the sound, nothing is heard.
#pragma once

#include "engine/content/Content.h"
#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <array>
#include <memory>

class AudioClip;
class AudioSource;
struct AudioMixerGroup;
struct GameSound;
struct GameSounds;
struct SoundMix;

class GameAudio final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int WorldPoolSize = 4;
    static constexpr float WorldMaxDistance = 20; // metres; what is farther away isn't played at all

    // Who is heard last to fall silent when too much plays.
    static constexpr int PriorityVoice = 0;
    static constexpr int PriorityUI = 16;
    static constexpr int PrioritySfx = 32;
    static constexpr int PriorityTool = 48;
    static constexpr int PriorityWorld = 64;

    static void Create(); // unless there is one

    static GameSounds& Sounds();
    static SoundMix& Mix();

    static void Play(const std::shared_ptr<GameSound>& sound, bool female = false);
    static void PlayAt(const std::shared_ptr<GameSound>& sound, const Vec3& position);
    // From a source that reaches as far as its owner wants.
    static void PlayFrom(AudioSource& source, const std::shared_ptr<GameSound>& sound, float volume = 1);
    static void PlayVoice(const std::shared_ptr<AudioClip>& clip, float volume); // cuts the line before it
    static void StopTool();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    AudioSource* MakeChannel(const std::string& name, int priority);
    SceneObject* Listener();

    static Ref<GameAudio> instance;
    static ContentRequest reading; // of the bank, with all its clips
    static std::shared_ptr<GameSounds> bank;
    static std::shared_ptr<SoundMix> mix;

    Ref<AudioSource> ui, voice, sfx, tool;
    std::array<Ref<AudioSource>, WorldPoolSize> world;
    size_t nextWorld = 0;
    std::shared_ptr<AudioMixerGroup> loudWork; // half as loud while somebody talks to the player
    Ref<SceneObject> listener;
    double nextListenerSearch = 0; // in real time
};
