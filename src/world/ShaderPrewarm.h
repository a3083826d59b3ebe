// Makes all that the graphics card needs for the town while the loading screen is still up, so that neither
// the first night nor the first rain has a hitch: every shader in every light, then a look around by day and
// by night.
#pragma once

#include "engine/core/Component.h"
#include "engine/render/ShaderVariants.h"

class ShaderPrewarm final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr size_t VariantsPerFrame = 8;
    static constexpr int Directions = 6;
    static constexpr float WaitForOthersSeconds = 20;

protected:
    void OnStarted() override;

private:
    Routine Prewarm();
    Routine MakeAll();
    Routine Rehearse();

    ShaderVariants variants;
};
