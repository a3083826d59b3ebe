// Where elements end up: anchors, rows, columns, grids and screens of other shapes.
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/LayoutPass.h"
#include "engine/ui/Rectangle.h"

#include <gtest/gtest.h>

namespace {

SceneObject* MakeCanvas()
{
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    return canvas;
}

Rectangle* MakeElement(SceneObject* parent, const Vec2& size)
{
    Rectangle* element = SceneObject::Create("element", parent)->Add<Rectangle>();
    element->SetSizeDelta(size);
    return element;
}

// Left, bottom, width and height on the canvas, in whole units.
Vec4 Measure(const Rectangle* element)
{
    const auto corners = element->WorldCorners();
    return glm::round(Vec4(Vec2(corners[0]), Vec2(corners[2] - corners[0])));
}

}

TEST(Layout, AnchorsKeepTheirPlaceOnScreensOfAllShapes)
{
    SceneObject* canvas = MakeCanvas();
    Rectangle* corner = MakeElement(canvas, {200, 100});
    corner->SetAnchor({1, 1});
    corner->SetPivot({1, 1});
    corner->SetPosition({-48, -36});
    Rectangle* stretched = MakeElement(canvas, {0, 0});
    stretched->Stretch(20);
    Rectangle* inside = MakeElement(&stretched->Object(), {100, 50});

    struct Case {
        Vec2 screen;
        Vec2 units;
    };
    for (const Case& each : {Case{{1920, 1080}, {1920, 1080}}, Case{{2340, 1080}, {2340, 1080}},
                             Case{{1024, 768}, {1920, 1440}}, Case{{1280, 720}, {1920, 1080}}}) {
        Canvas::SetScreenSize(each.screen);
        EXPECT_EQ(Measure(corner), Vec4(each.units.x - 248, each.units.y - 136, 200, 100));
        EXPECT_EQ(Measure(stretched), Vec4(20, 20, each.units - Vec2(40)));
        EXPECT_EQ(Measure(inside), Vec4(each.units / 2.0f - Vec2(50, 25), 100, 50));
    }
}

TEST(Layout, RowsGiveEverybodyTheirShare)
{
    Rectangle* row = MakeElement(MakeCanvas(), {400, 100});
    auto* layout = row->Object().Add<HorizontalLayout>();
    layout->padding = {10, 5, 10, 5};
    layout->spacing = 20;
    layout->controlsWidth = true;
    layout->controlsHeight = true;
    layout->alignment = Alignment::Center;
    Rectangle* first = MakeElement(&row->Object(), {1, 1});
    first->Object().Add<LayoutElement>()->preferredSize = {100, 40};
    Rectangle* second = MakeElement(&row->Object(), {1, 1});
    auto* flexible = second->Object().Add<LayoutElement>();
    flexible->preferredSize = {60, 40};
    flexible->flexibleSize = {1, -1};

    LayoutPass::Run();
    const Vec2 corner(Measure(row));
    EXPECT_EQ(Measure(first), Vec4(corner + Vec2(10, 30), 100, 40));
    EXPECT_EQ(Measure(second), Vec4(corner + Vec2(130, 30), 260, 40));

    first->Object().SetActive(false); // the row closes the gap before the next picture
    Loop::RunFrame(0.02);
    EXPECT_EQ(Measure(second), Vec4(corner + Vec2(10, 30), 380, 40));
    EXPECT_TRUE(LayoutPass::IsIdle());
}

TEST(Layout, FollowsANewOrderAndANewParent)
{
    SceneObject* canvas = MakeCanvas();
    Rectangle* columns[2];
    for (Rectangle*& column : columns) {
        column = MakeElement(canvas, {400, 400});
        column->Object().Add<VerticalLayout>();
    }
    Rectangle* first = MakeElement(&columns[0]->Object(), {100, 100});
    Rectangle* second = MakeElement(&columns[0]->Object(), {100, 100});
    MakeElement(&columns[1]->Object(), {100, 100});
    Loop::RunFrame(0.02);
    const float top = Measure(first).y;
    second->Object().SetSiblingIndex(0);
    Loop::RunFrame(0.02);
    EXPECT_EQ(Vec2(Measure(second).y, Measure(first).y), Vec2(top, top - 100));
    second->Object().SetParent(&columns[1]->Object(), KeepPose::Local);
    Loop::RunFrame(0.02);
    EXPECT_EQ(Vec2(Measure(first).y, Measure(second).y), Vec2(top, top - 100));

    Rectangle* stretched = MakeElement(canvas, {0, 0});
    stretched->Stretch();
    stretched->Object().SetParent(&first->Object(), KeepPose::Local);
    EXPECT_EQ(stretched->Size(), first->Size());
    const Vec4 before = Measure(stretched);
    stretched->Object().SetParent(canvas, KeepPose::World);
    EXPECT_EQ(Measure(stretched), before);
}

TEST(Layout, AColumnFitsWhatItHolds)
{
    Rectangle* column = MakeElement(MakeCanvas(), {300, 10});
    column->SetPivot({0.5f, 1});
    column->Object().Add<VerticalLayout>()->spacing = 8;
    column->Object().Add<SizeFitter>()->height = Fit::Preferred;
    Rectangle* grid = MakeElement(&column->Object(), {300, 10});
    auto* cells = grid->Object().Add<GridLayout>();
    cells->cellSize = {90, 50};
    cells->spacing = {10, 10};
    grid->Object().Add<SizeFitter>()->height = Fit::Preferred;
    for (int i = 0; i < 5; ++i)
        MakeElement(&grid->Object(), {1, 1});
    Rectangle* last = MakeElement(&column->Object(), {100, 40});

    LayoutPass::Run();
    EXPECT_EQ(grid->Size(), Vec2(300, 110)); // three cells beside each other
    EXPECT_EQ(column->Size(), Vec2(300, 158));
    const Vec4 place = Measure(last);
    EXPECT_EQ(Vec2(place), Vec2(Measure(column)));
    const Vec4 fifth = Measure(grid->Object().Child(4)->Get<Rectangle>());
    EXPECT_EQ(fifth, Vec4(Vec2(Measure(grid)) + Vec2(100, 0), 90, 50));
}
