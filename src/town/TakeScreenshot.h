// Writes what the screen shows into a new file when F10 is pressed, for whoever builds the game.
#pragma once

#include "engine/core/Component.h"

class TakeScreenshot final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t screenshotCount = 0; // of the last one

protected:
    void OnStarted() override;
    void OnFrame() override;
};
