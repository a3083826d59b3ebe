// The options of the drag garage: picture, view, sound and music.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class AudioSource;
class Slider;

class Kelt_OptionsManager final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SceneObject>> qualityMarks; // of the buttons, from low to high
    Ref<Slider> drawDistance, masterVolume, musicVolume;

    void SetQualityLow() { SetQuality(0); }
    void SetQualityMedium() { SetQuality(1); }
    void SetQualityHigh() { SetQuality(2); }
    void LoadSettings();

protected:
    void OnCreated() override;
    void OnEnabled() override { LoadSettings(); }

private:
    void SetQuality(int32_t level);
    static void SetDrawDistance(float distance);
    static void SetAudioVolume(float volume);
    static void SetMusicVolume(float volume);
};

// The music of the drag race's scenes, as loud as the options say.
class Kelt_Soundtrack final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<Kelt_Soundtrack> Instance;

    void SetVolume(float volume) const;

protected:
    void OnCreated() override;
    void OnEnabled() override;
};
