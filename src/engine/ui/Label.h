// An element that shows a text. Its template's, and a term that code sets, follow the player's language.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/TextLayout.h"

class Label final : public Graphic {
    MEMBERS_BY_NAME

public:
    Label();

    const std::string& Text() const { return translation ? *translation : text; }
    void SetText(std::string_view newText); // as it is
    void SetTerm(std::string_view newTerm); // as it is called in the player's language
    void Translate();

    double NewAt() const { return newAt; } // when it came up, or began to say something else

    // After a change of these call Mark.
    std::string font = "OpenSans-Semibold";
    float fontSize = 30;
    float smallestSize = 0; // above 0: shrinks to fit, down to this
    float lineSpacing = 1;
    Alignment alignment = Alignment::UpperLeft;
    bool wraps = true;
    TextOverflow overflow = TextOverflow::Free;
    bool hasTags = true; // off for what players have typed

    TextStyle Style() const;
    Vec2 PreferredSize(float width = 0) const;  // 0: as wide as it is written
    float WidthOf(std::string_view line) const; // if it were the text
    const TextLayout& Layout();                 // as it is shown

    // A line that is longer than its room: moved to the left and cut off at the sides.
    float Scrolled() const { return scrolled.value_or(0); }
    void ScrollTo(float units);

    WantedSize Wanted(int axis) const override;

protected:
    void OnEnabled() override;
    void Arrange() override;
    void Build(UiMesh& mesh) override;

private:
    Vec2 Measure(std::string_view measuredText, float width) const;

    std::string text;
    std::string term; // of the text in the languages; none: the text itself
    bool isWritten = false;
    double newAt = 0; // s
    std::optional<std::string> translation;
    std::optional<float> scrolled;
    TextLayout layout;
};
