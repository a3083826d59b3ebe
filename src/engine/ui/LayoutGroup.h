// Elements that arrange the ones directly below them: in a row, in a column, in a grid; and one that fits its
// own size to what it holds.
#pragma once

#include "engine/ui/Alignment.h"
#include "engine/ui/LayoutPart.h"

#include <vector>

class Rectangle;

class LayoutGroup : public LayoutPart {
    MEMBERS_BY_NAME

public:
    Vec4 padding{0}; // left, bottom, right, top; may be negative
    Alignment alignment = Alignment::UpperLeft;

    virtual void Arrange(int axis) = 0; // gives those below their size and place along one axis

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    std::vector<Rectangle*> Arranged() const; // active ones that aren't ignored
    float PaddingAlong(int axis) const;
    void Put(Rectangle& element, int axis, float start, float size) const; // from the left or from the top
};

// A row or a column.
class LineLayout : public LayoutGroup {
    MEMBERS_BY_NAME

public:
    float spacing = 0;
    bool controlsWidth = false; // gives those below the size they would like
    bool controlsHeight = false;
    bool expandsWidth = false; // shares out the room that is left
    bool expandsHeight = false;
    bool isReversed = false;

    WantedSize Wanted(int axis) const override;
    void Arrange(int axis) override;

protected:
    explicit LineLayout(int along) : direction(along) {}

private:
    bool Controls(int axis) const { return axis == 0 ? controlsWidth : controlsHeight; }
    bool Expands(int axis) const { return axis == 0 ? expandsWidth : expandsHeight; }
    WantedSize WantedBelow(const Rectangle& element, int axis) const;

    int direction;
};

class HorizontalLayout final : public LineLayout {
    MEMBERS_BY_NAME

public:
    HorizontalLayout() : LineLayout(0) {}
};

class VerticalLayout final : public LineLayout {
    MEMBERS_BY_NAME

public:
    VerticalLayout() : LineLayout(1) {}
};

enum class GridConstraint : uint8_t { Flexible, Columns, Rows };
ENUM_NAMES(GridConstraint, {"Flexible", GridConstraint::Flexible}, {"Columns", GridConstraint::Columns},
           {"Rows", GridConstraint::Rows});

class GridLayout final : public LayoutGroup {
    MEMBERS_BY_NAME

public:
    Vec2 cellSize{100};
    Vec2 spacing{0};
    GridConstraint constraint = GridConstraint::Flexible;
    int constraintCount = 2;
    bool startsUpright = false; // fills columns instead of lines first

    WantedSize Wanted(int axis) const override;
    void Arrange(int axis) override;

private:
    int Columns(int count, float width) const;
};

enum class Fit : uint8_t { Free, Min, Preferred };
ENUM_NAMES(Fit, {"Free", Fit::Free}, {"Min", Fit::Min}, {"Preferred", Fit::Preferred});

// Takes the size that the element's own parts would like to have.
class SizeFitter final : public Component {
    MEMBERS_BY_NAME

public:
    Fit width = Fit::Free;
    Fit height = Fit::Free;

    void Apply(int axis);

protected:
    void OnEnabled() override;
};
