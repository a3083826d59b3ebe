#include "minigames/drag/garage/Kelt_OptionsManager.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/ui/Slider.h"

#include <algorithm>

KIND(Kelt_OptionsManager, Component)
{
    FIELD(qualityMarks);
    FIELD(drawDistance);
    FIELD(masterVolume);
    FIELD(musicVolume);
    OPERATION(SetQualityLow);
    OPERATION(SetQualityMedium);
    OPERATION(SetQualityHigh);
    OPERATION(LoadSettings);
}
KIND(Kelt_Soundtrack, Component) {}

static constexpr Stored<int32_t> QualityLevel{"Kelt_Quality", 2};
static constexpr Stored<float> DrawDistance{"Kelt_DrawDistance", 500};
static constexpr Stored<float> AudioVolume{"AudioVolume", 1};
static constexpr Stored<float> MusicVolume{"MusicVolume", 0.65f};

Ref<Kelt_Soundtrack> Kelt_Soundtrack::Instance;

void Kelt_OptionsManager::OnCreated()
{
    drawDistance->onValueChanged.Add(this, [](float value) { SetDrawDistance(value); });
    masterVolume->onValueChanged.Add(this, [](float value) { SetAudioVolume(value); });
    musicVolume->onValueChanged.Add(this, [](float value) { SetMusicVolume(value); });
}

void Kelt_OptionsManager::SetQuality(int32_t level)
{
    Quality::SetLevel(level);
    QualityLevel.Set(Quality::Level());
    for (size_t i = 0; i < qualityMarks.size(); ++i)
        qualityMarks[i]->SetActive(int32_t(i) == level);
}

void Kelt_OptionsManager::SetDrawDistance(float distance)
{
    if (Camera* camera = Camera::Main())
        camera->farClip = distance;
    DrawDistance.Set(distance);
}

void Kelt_OptionsManager::SetAudioVolume(float volume)
{
    Audio::SetListenerVolume(volume);
    AudioVolume.Set(volume);
}

void Kelt_OptionsManager::SetMusicVolume(float volume)
{
    MusicVolume.Set(volume);
    if (Kelt_Soundtrack::Instance)
        Kelt_Soundtrack::Instance->SetVolume(volume);
}

void Kelt_OptionsManager::LoadSettings()
{
    SetDrawDistance(DrawDistance.Get());
    SetQuality(QualityLevel.Get());
    SetAudioVolume(AudioVolume.Get());
    SetMusicVolume(MusicVolume.Get());
    drawDistance->SetValueSilently(DrawDistance.Get());
    masterVolume->SetValueSilently(AudioVolume.Get());
    musicVolume->SetValueSilently(MusicVolume.Get());
}

void Kelt_Soundtrack::OnCreated()
{
    if (Instance && Instance != this)
        Object().Destroy();
    else
        Instance = this;
}

void Kelt_Soundtrack::OnEnabled()
{
    SetVolume(MusicVolume.Get());
    if (AudioSource* music = Get<AudioSource>(); music && !music->IsPlaying())
        music->Play();
}

void Kelt_Soundtrack::SetVolume(float volume) const
{
    constexpr float Loudest = 0.6f; // or nobody would hear the engine
    if (AudioSource* music = Get<AudioSource>())
        music->volume = volume * Loudest;
}
