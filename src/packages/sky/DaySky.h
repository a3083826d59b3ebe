// The light of the hours: sun, moon and stars, sky and exposure, blended between a few authored times of
// day.
//
// The sun's light follows its path also below the horizon, where it is off and the moon's shines instead.
#pragma once

#include "engine/core/Component.h"

class Light;
class Material;

class DaySky final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Light> sun;
    float hour = 12;
    float hoursPerMinute = 0;    // of game time; 0 stands still
    float overcast = 0;          // 1: the grey sky of a rainy day
    Ref<SceneObject> fairClouds; // of a dry day; once rain's mist has taken their colour, they go
    bool lightsLamps = true;     // where nobody else says how far the town's lamps burn

    void SetHour(float newHour); // any number; the day comes round
    float SunElevation() const;  // degrees above the horizon
    float Darkness() const;      // 0 from ten degrees up, 1 from four degrees down
    bool IsNight() const;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Show();

    Ref<Light> moon;
    std::shared_ptr<Material> sky;
};
