// What a canvas gathers for its picture, and what makes it gather anew.
#include "engine/ui/CanvasMesh.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"

#include <gtest/gtest.h>

namespace {

class Gathered : public testing::Test {
protected:
    static Canvas* MakeCanvas()
    {
        SceneObject* object = SceneObject::Create("canvas");
        object->Add<Rectangle>();
        return object->Add<Canvas>();
    }

    static Rectangle* MakeElement(SceneObject& parent, const Vec2& position, const Vec2& size)
    {
        SceneObject* object = SceneObject::Create("element", &parent);
        auto* rectangle = object->Add<Rectangle>();
        rectangle->SetPosition(position);
        rectangle->SetSizeDelta(size);
        object->Add<Picture>();
        return rectangle;
    }

    // After a change that has to be noticed.
    static size_t QuadsAfterChange(CanvasMesh& mesh)
    {
        EXPECT_FALSE(mesh.IsUpToDate());
        mesh.Gather();
        EXPECT_TRUE(mesh.IsUpToDate());
        return mesh.Batch().vertices.size() / 4;
    }

    Canvas* canvas = MakeCanvas();
    CanvasMesh mesh{*canvas};
};

}

TEST_F(Gathered, OnlyWhatIsInSight)
{
    Rectangle* window = MakeElement(canvas->Object(), {0, 0}, {400, 400});
    auto* mask = window->Object().Add<Mask>();
    Rectangle* list = MakeElement(window->Object(), {0, 0}, {400, 4000});
    for (int i = 0; i < 40; ++i)
        MakeElement(list->Object(), {0, float(i) * 100 - 1950}, {400, 90});
    EXPECT_EQ(QuadsAfterChange(mesh), 6u); // window, list and four rows
    list->SetPosition({0, 50});
    EXPECT_EQ(QuadsAfterChange(mesh), 7u); // two of them cut
    mask->SetEnabled(false);
    EXPECT_EQ(QuadsAfterChange(mesh), 13u); // up to the edges of the screen
    auto* group = window->Object().Add<CanvasGroup>();
    group->SetAlpha(0);
    EXPECT_EQ(QuadsAfterChange(mesh), 0u);
}

TEST_F(Gathered, AnewOnlyWhereSomethingHasChanged)
{
    const Canvas* other = MakeCanvas();
    CanvasMesh otherMesh(*other);
    Rectangle* element = MakeElement(canvas->Object(), {0, 0}, {100, 100});
    Rectangle* sheet = MakeElement(canvas->Object(), {0, 0}, {100, 100});
    auto* inner = sheet->Object().Add<Canvas>();
    EXPECT_EQ(QuadsAfterChange(mesh), 2u);
    EXPECT_EQ(QuadsAfterChange(otherMesh), 0u);

    element->SetPivot({0, 0});
    EXPECT_EQ(QuadsAfterChange(mesh), 2u);
    EXPECT_EQ(element->Object().Get<Picture>()->Mesh().lowest, Vec2(0));
    element->Object().Get<Picture>()->SetAlpha(0.5f);
    EXPECT_TRUE(otherMesh.IsUpToDate());
    EXPECT_EQ(QuadsAfterChange(mesh), 2u);
    element->Object().SetParent(&other->Object(), KeepPose::Local);
    EXPECT_EQ(QuadsAfterChange(mesh), 1u);
    EXPECT_EQ(QuadsAfterChange(otherMesh), 1u);

    inner->hasOwnOrder = true; // drawn by itself from now on
    EXPECT_EQ(QuadsAfterChange(mesh), 0u);
    sheet->Object().Get<Picture>()->SetAlpha(0.5f);
    EXPECT_TRUE(mesh.IsUpToDate());
    element->Object().Destroy();
    EXPECT_EQ(QuadsAfterChange(otherMesh), 0u);
}
