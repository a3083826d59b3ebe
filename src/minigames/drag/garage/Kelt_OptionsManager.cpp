#include "minigames/drag/garage/Kelt_OptionsManager.h"

#include "engine/core/Handlers.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_Soundtrack.h"
#include "minigames/drag/garage/Kelt_MainMenuManager.h"

#include <fmt/format.h>

KIND(Kelt_OptionsManager, Component)
{
    FIELD(qualityMarks);
    FIELD(drawDistance);
    FIELD(masterVolume);
    FIELD(musicVolume);
    FIELD(drawDistanceText);
    FIELD(masterVolumeText);
    FIELD(musicVolumeText);
    FIELD(playerNameInputField);
    OPERATION(SetQuality);
    OPERATION(SetPlayerName);
    OPERATION(LoadSettings);
    HANDLER(SetQualityLow, self.SetQuality(0));
    HANDLER(SetQualityMedium, self.SetQuality(1));
    HANDLER(SetQualityHigh, self.SetQuality(2));
    HANDLER(SetQualityUltra, self.SetQuality(3));
    HANDLER(Quit, Kelt_API::Quit());
}

Ref<Kelt_OptionsManager> Kelt_OptionsManager::Instance;

void Kelt_OptionsManager::OnCreated()
{
    Instance = this;
    drawDistance->onValueChanged.Add(this, [this](float value) { SetDrawDistance(value); });
    masterVolume->onValueChanged.Add(this, [this](float value) { SetAudioVolume(value); });
    musicVolume->onValueChanged.Add(this, [this](float value) { SetMusicVolume(value); });
}

// The marks show what was asked for, also where the engine has no such level.
void Kelt_OptionsManager::SetQuality(int32_t level) const
{
    Quality::SetLevel(level);
    Kelt_API::SetQuality(Quality::Level());
    for (size_t i = 0; i < qualityMarks.size(); ++i)
        qualityMarks[i]->SetActive(int32_t(i) == level);
}

void Kelt_OptionsManager::SetDrawDistance(float distance) const
{
    if (Camera* camera = Camera::Main())
        camera->farClip = distance;
    Kelt_API::SetDrawDistance(distance);
    drawDistanceText->SetText(fmt::format("{:.0f} m", distance));
}

void Kelt_OptionsManager::SetAudioVolume(float volume) const
{
    Kelt_API::SetAudioVolume(volume);
    masterVolumeText->SetText(fmt::format("{:.0f}%", volume * 100));
}

void Kelt_OptionsManager::SetMusicVolume(float volume) const
{
    if (Kelt_Soundtrack::Instance)
        Kelt_Soundtrack::Instance->SetVolume(volume);
    Kelt_API::SetMusicVolume(volume);
    musicVolumeText->SetText(fmt::format("{:.0f}%", volume * 100));
}

void Kelt_OptionsManager::SetPlayerName() const
{
    Kelt_MainMenuManager::SetPlayerName(playerNameInputField->Text());
}

// The sliders hold what a damaged save says to what makes sense.
void Kelt_OptionsManager::LoadSettings() const
{
    playerNameInputField->SetText(Kelt_API::GetPlayerName());
    drawDistance->SetValueSilently(Kelt_API::GetDrawDistance());
    masterVolume->SetValueSilently(Kelt_API::GetAudioVolume());
    musicVolume->SetValueSilently(Kelt_API::GetMusicVolume());
    SetDrawDistance(drawDistance->Value());
    SetQuality(Kelt_API::GetQuality());
    SetAudioVolume(masterVolume->Value());
    SetMusicVolume(musicVolume->Value());
}
