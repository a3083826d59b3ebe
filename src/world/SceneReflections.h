// Keeps the picture of the sky that shiny things mirror at high quality up to date: it is drawn anew only
// when the sky has changed enough to be noticed.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class ReflectionProbe;

class SceneReflections final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ReflectionProbe> skyProbe;
    std::vector<Ref<ReflectionProbe>> roomProbes;
    float skyColorChange = 0.02f;
    float sunMove = 5;        // degrees
    float skyMinInterval = 2; // s
    float skyIntensity = 0.844f;

    const std::vector<Ref<ReflectionProbe>>& RoomProbes() const { return roomProbes; }
    void Renew(); // the hour or the weather has jumped: the whole sky at once

protected:
    void OnFrame() override;
    void OnLateFrame() override;

private:
    struct SkyState {
        Color horizon{0, 0, 0, 1}, sky{0, 0, 0, 1};
        Vec3 sun = Space::Up;
    };
    static SkyState Now();
    bool HasSkyMoved(const SkyState& now) const;

    int appliedQuality = -1;
    int skyRenderId = -1; // of the last render that was asked for
    double nextSkyRender = 0;
    SkyState rendered;
};
