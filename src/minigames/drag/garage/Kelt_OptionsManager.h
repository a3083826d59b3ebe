// The options of the drag garage: picture, view, sound, music and the player's name. They are stored apart
// from the game's own, and count once somebody loads them.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Label;
class Slider;
class TextField;

class Kelt_OptionsManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<Kelt_OptionsManager> Instance;

    std::vector<Ref<SceneObject>> qualityMarks; // of the buttons, from low to ultra
    Ref<Slider> drawDistance, masterVolume, musicVolume;
    Ref<Label> drawDistanceText, masterVolumeText, musicVolumeText;
    Ref<TextField> playerNameInputField;

    void SetQuality(int32_t level) const;
    void SetDrawDistance(float distance) const;
    void SetAudioVolume(float volume) const;
    void SetMusicVolume(float volume) const;
    void SetPlayerName() const;
    void LoadSettings() const;

protected:
    void OnCreated() override;
};
