// The light of the hours: sun or moon, sky, fog and exposure, blended between a few authored times of day.
#pragma once

#include "engine/core/Component.h"

class Light;
class Material;

class DaySky final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Light> sun;
    float hour = 12;
    float hoursPerMinute = 0; // of game time; 0 stands still

    void SetHour(float newHour); // any number; the day comes round
    bool IsNight() const;

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Show();

    std::shared_ptr<Material> sky;
};
