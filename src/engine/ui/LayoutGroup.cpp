/*
 * Groups size and place the rectangles directly below them, one axis at a time. Arrange collects
 * the children through Arranged, asks for their wishes and hands each a start and a size through
 * Put. Wanted sums up the same wishes for whoever is above, so a group can itself be an element of
 * another group, and SizeFitter writes such a wish into its own rectangle. Width has to be settled
 * before height, because a grid derives its rows from the current width.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/core/Members.h"
#include "engine/ui/LayoutPass.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>

KIND(LayoutGroup, LayoutPart)
{
    FIELD(padding);
    FIELD(alignment);
}
KIND(LineLayout, LayoutGroup)
{
    FIELD(spacing);
    FIELD(controlsWidth);
    FIELD(controlsHeight);
    FIELD(expandsWidth);
    FIELD(expandsHeight);
    FIELD(isReversed);
}
KIND(HorizontalLayout, LineLayout) {}
KIND(VerticalLayout, LineLayout) {}
KIND(GridLayout, LayoutGroup)
{
    FIELD(cellSize);
    FIELD(spacing);
    FIELD(constraint);
    FIELD(constraintCount);
    FIELD(startsUpright);
}
KIND(SizeFitter, Component)
{
    FIELD(width);
    FIELD(height);
}

// --- what all groups share ---------------------------------------------------------------------------------

void LayoutGroup::OnEnabled()
{
    LayoutPass::Mark(Object());
}

void LayoutGroup::OnDisabled()
{
    LayoutPass::Mark(Object());
}

// Built anew at each call, in the order of the children. A LayoutElement that is switched off
// can't exclude its object.
std::vector<Rectangle*> LayoutGroup::Arranged() const
{
    std::vector<Rectangle*> arranged;
    for (size_t i = 0; i < Object().ChildCount(); ++i) {
        const SceneObject* child = Object().Child(i);
        Rectangle* rectangle = child->Get<Rectangle>();
        const LayoutElement* element = child->Get<LayoutElement>();
        if (child->IsActiveItself() && rectangle && !(element && element->IsEnabled() && element->isIgnored))
            arranged.push_back(rectangle);
    }
    return arranged;
}

float LayoutGroup::PaddingAlong(int axis) const
{
    return axis == 0 ? padding.x + padding.z : padding.y + padding.w;
}

// Both anchors collapse onto the left or the top edge, so that delta is the size itself and no
// longer depends on the parent; the other axis keeps its values. Upright positions count downwards
// from the top: start 10, size 40 and a pivot in the middle give toPivot 20 and a position of -30.
void LayoutGroup::Put(Rectangle& element, int axis, float start, float size) const
{
    Vec2 anchor = element.AnchorMin(), delta = element.SizeDelta(), position = element.Position();
    anchor[axis] = axis == 0 ? 0 : 1;
    Vec2 far = element.AnchorMax();
    far[axis] = anchor[axis];
    delta[axis] = size;
    const float toPivot = size * (axis == 0 ? element.Pivot().x : 1 - element.Pivot().y);
    position[axis] = axis == 0 ? start + toPivot : -(start + toPivot);
    element.Place(anchor, far, position, delta);
}

// --- rows and columns --------------------------------------------------------------------------------------

WantedSize LineLayout::WantedBelow(const Rectangle& element, int axis) const
{
    // On an axis that isn't controlled the present size is both least and wish, so the element
    // takes up its room without being resized.
    WantedSize wanted;
    if (Controls(axis))
        wanted = LayoutPart::WantedBy(element.Object(), axis);
    else
        wanted.min = wanted.preferred = element.Size()[axis];
    if (Expands(axis))
        wanted.flexible = std::max(wanted.flexible, 1.0f);
    return wanted;
}

// Along the direction wishes add up, across it the greatest counts. Three elements of 50 with
// spacing 10 and padding 5 on both sides want 150 + 20 + 10 = 180.
WantedSize LineLayout::Wanted(int axis) const
{
    WantedSize sum;
    const std::vector<Rectangle*> arranged = Arranged();
    for (const Rectangle* element : arranged) {
        const WantedSize wanted = WantedBelow(*element, axis);
        if (axis != direction) {
            sum.Include(wanted);
            continue;
        }
        sum.min += wanted.min;
        sum.preferred += wanted.preferred;
        sum.flexible += wanted.flexible;
    }
    // The test for empty comes first, since size() - 1 is unsigned and would wrap around to a huge
    // number.
    const float gaps = axis == direction && !arranged.empty() ? spacing * float(arranged.size() - 1) : 0;
    sum.min += PaddingAlong(axis) + gaps;
    sum.preferred += PaddingAlong(axis) + gaps;
    return sum;
}

void LineLayout::Arrange(int axis)
{
    std::vector<Rectangle*> arranged = Arranged();
    if (arranged.empty())
        return;
    if (isReversed)
        std::ranges::reverse(arranged);
    const float room = Get<Rectangle>()->Size()[axis] - PaddingAlong(axis);
    // Put measures from the left or from the top, hence the left or the top padding.
    const float begin = axis == 0 ? padding.x : padding.w;
    const float side = PartAlong(alignment, axis);

    if (axis != direction) {
        for (Rectangle* element : arranged) {
            const WantedSize wanted = WantedBelow(*element, axis);
            // Across the direction a flexible element fills the room and others stop at their
            // wish. The least size wins over the room: room 80 with min 100 gives 100. The inner
            // max keeps the upper bound of clamp from falling below the lower one, which clamp
            // doesn't allow.
            const float most = wanted.flexible > 0 ? room : wanted.preferred;
            const float size = Controls(axis) ? std::clamp(room, wanted.min, std::max(most, wanted.min))
                                              : element->Size()[axis];
            Put(*element, axis, begin + (room - size) * side, size);
        }
        return;
    }

    // Between the least and the wish everybody gets the same part; beyond it the flexible share what is left.
    const WantedSize sum = Wanted(axis);
    // Wanted has padding and gaps in its sums; they are taken off again so that inner, least and
    // liked all speak of the elements alone.
    const float inner = room - spacing * float(arranged.size() - 1);
    const float least = sum.min - (PaddingAlong(axis) + spacing * float(arranged.size() - 1));
    const float liked = sum.preferred - (PaddingAlong(axis) + spacing * float(arranged.size() - 1));
    // Two elements with least 50 and wish 100 in an inner room of 150 give (150 - 100) / (200 -
    // 100) = 0.5, so each gets 75. Where least and wish are equal the division would be by zero,
    // and part is 1.
    const float part = liked > least ? std::clamp((inner - least) / (liked - least), 0.0f, 1.0f) : 1;
    const float rest = std::max(inner - liked, 0.0f);
    // Flexible elements use up the rest, so there is something to align only without them.
    float place = begin + (sum.flexible > 0 ? 0 : rest * side);
    for (Rectangle* element : arranged) {
        const WantedSize wanted = WantedBelow(*element, axis);
        // Divided by the sum, the shares use up exactly the rest: 90 left over for flexible 1 and
        // 2 becomes 30 and 60.
        const float share = sum.flexible > 0 ? rest * wanted.flexible / sum.flexible : 0;
        const float given = glm::mix(wanted.min, wanted.preferred, part) + share;
        const float size = Controls(axis) ? given : element->Size()[axis];
        // An element that keeps its own size is aligned within its slot. The next place follows
        // from the slot, not from that size.
        Put(*element, axis, place + (given - size) * side, size);
        place += given + spacing;
    }
}

// --- grids -------------------------------------------------------------------------------------------------

int GridLayout::Columns(int count, float width) const
{
    if (constraint == GridConstraint::Columns)
        return std::max(constraintCount, 1);
    // Rounds up so that no element is left without a place: 7 elements in 3 rows need (7 + 2) / 3
    // = 3 columns.
    if (constraint == GridConstraint::Rows)
        return std::max((count + constraintCount - 1) / std::max(constraintCount, 1), 1);
    // The last column has no gap behind it, so one spacing is added to the room: width 320 with
    // cells of 100 and spacing 10 gives 330 / 110 = 3. The small extra keeps rounding from losing
    // a column that just fits.
    const float room = width - PaddingAlong(0) + spacing.x + 0.001f;
    return std::max(int(room / std::max(cellSize.x + spacing.x, 1.0f)), 1);
}

WantedSize GridLayout::Wanted(int axis) const
{
    const int count = int(Arranged().size());
    // Few elements don't claim empty columns, and the count of at least 1 keeps the division below
    // from dividing by zero.
    const int columns = std::min(Columns(count, Get<Rectangle>()->Size().x), std::max(count, 1));
    const int lines = axis == 0 ? columns : (count + columns - 1) / columns;
    const float size = PaddingAlong(axis) + float(lines) * (cellSize[axis] + spacing[axis]) - spacing[axis];
    // A flexible grid can go down to a single column, so that is its least width; otherwise least
    // and wish are the same.
    return {axis == 0 && constraint == GridConstraint::Flexible ? PaddingAlong(0) + cellSize.x : size, size,
            0};
}

void GridLayout::Arrange(int axis)
{
    const std::vector<Rectangle*> arranged = Arranged();
    const int count = int(arranged.size());
    if (count == 0)
        return;
    const int columns = Columns(count, Get<Rectangle>()->Size().x);
    const int rows = (count + columns - 1) / columns;
    const int lines = axis == 0 ? std::min(columns, count) : rows;
    const float used = float(lines) * (cellSize[axis] + spacing[axis]) - spacing[axis];
    const float room = Get<Rectangle>()->Size()[axis] - PaddingAlong(axis);
    // The block of cells is aligned as a whole; a last line that isn't full starts where the
    // others do.
    const float begin = (axis == 0 ? padding.x : padding.w) + (room - used) * PartAlong(alignment, axis);
    for (int i = 0; i < count; ++i) {
        // Of 7 elements in 3 columns and 3 rows, number 5 goes to column 1, row 2 when columns are
        // filled first, else to column 2, row 1.
        const int column = startsUpright ? i / rows : i % columns;
        const int row = startsUpright ? i % rows : i / columns;
        Put(*arranged[size_t(i)], axis,
            begin + float(axis == 0 ? column : row) * (cellSize[axis] + spacing[axis]), cellSize[axis]);
    }
}

// --- fitting -----------------------------------------------------------------------------------------------

void SizeFitter::Apply(int axis)
{
    const Fit fit = axis == 0 ? width : height;
    Rectangle* rectangle = Get<Rectangle>();
    if (fit == Fit::Free || !rectangle)
        return;
    // The wish may come from a group on this same object, which asks its children, so those have
    // to be fitted before.
    const WantedSize wanted = LayoutPart::WantedBy(Object(), axis);
    Vec2 size = rectangle->Size();
    size[axis] = fit == Fit::Min ? wanted.min : wanted.preferred;
    rectangle->SetSize(size);
}

void SizeFitter::OnEnabled()
{
    LayoutPass::Mark(Object());
}
