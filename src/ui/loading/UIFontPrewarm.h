// Draws the letters of every text of its scene once while the loading screen is still up, so that none of
// them costs time when it is shown.
#pragma once

#include "engine/core/Component.h"

#include <string_view>

class Label;
class TextLayout;

class UIFontPrewarm final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr std::string_view ExtraCharacters = "0123456789$.,:%+-/ ";
    static constexpr int TextsPerFrame = 100;

protected:
    void OnStarted() override;

private:
    Routine WarmScene();
    static void Warm(const Label& label);

    static TextLayout generator;
};
