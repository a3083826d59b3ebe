// An element that shows a text.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/TextLayout.h"

class Label final : public Graphic {
    MEMBERS_BY_NAME

public:
    Label();

    const std::string& Text() const { return text; }
    void SetText(std::string_view newText);

    // After a change of these call Mark.
    std::string font = "OpenSans-Semibold";
    float fontSize = 30;
    float smallestSize = 0; // above 0: shrinks to fit, down to this
    float lineSpacing = 1;
    Alignment alignment = Alignment::UpperLeft;
    bool wraps = true;
    TextOverflow overflow = TextOverflow::Free;
    bool hasTags = true; // off for what players have typed
    Color outlineColor{0, 0, 0, 0};
    float outlineWidth = 0; // units
    Color shadowColor{0, 0, 0, 0};
    Vec2 shadowOffset{0, -3};

    TextStyle Style() const;
    Vec2 PreferredSize(float width = 0) const; // 0: as wide as it is written
    const TextLayout& Layout();                // as it is shown

    WantedSize Wanted(int axis) const override;

protected:
    void Build(UiMesh& mesh) override;

private:
    std::string text;
    TextLayout layout;
};
