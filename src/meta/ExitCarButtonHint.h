// A green ring that breathes behind the button to get out of the car, until the player knows it.
#pragma once

#include "engine/core/Component.h"

class Picture;

class ExitCarButtonHint final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnCreated() override;
    void OnEnabled() override { shownFor = 0; }
    void OnFrame() override;
    void OnDisabled() override { SetHalo(0, 0); }

private:
    static bool IsWanted();
    void SetHalo(float fade, float time);
    void EnsureHalo();

    Ref<Picture> halo;
    float shownFor = 0; // s
};
