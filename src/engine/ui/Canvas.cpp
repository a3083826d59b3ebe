#include "engine/ui/Canvas.h"

#include "engine/core/Members.h"
#include "engine/render/SortIfNeeded.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>

KIND(Canvas, Component)
{
    ORDER(-10);
    FIELD(place);
    FIELD(order);
    FIELD(hasOwnOrder);
    FIELD(reference);
    FIELD(scalesByHeight);
    FIELD(takesTouches);
}

namespace {

Vec2 screenSize{1920, 1080};
std::vector<Canvas*> canvases;

}

Canvas* Canvas::Of(const SceneObject& element)
{
    return element.GetAbove<Canvas>(true);
}

Canvas* Canvas::Outer() const
{
    if (outerFoundAt != SceneObject::TreeChanges()) {
        outerFoundAt = SceneObject::TreeChanges();
        const SceneObject* parent = Object().Parent();
        outer = parent ? Of(*parent) : nullptr;
    }
    return outer.Get();
}

Canvas& Canvas::Root()
{
    Canvas* root = this;
    while (Canvas* above = root->Outer())
        root = above;
    return *root;
}

bool Canvas::IsShownByItself() const
{
    for (const Canvas* above = Outer(); above; above = above->Outer())
        if (!above->IsEnabled())
            return false;
    return IsEnabled() && (IsRoot() || hasOwnOrder);
}

void Canvas::NoteChange(const SceneObject& element)
{
    for (const SceneObject* object = &element; object; object = object->Parent())
        if (Canvas* canvas = object->Get<Canvas>()) {
            ++canvas->changes;
            if (canvas->hasOwnOrder)
                return;
        }
}

int Canvas::EffectiveOrder() const
{
    const Canvas* above = Outer();
    return above && !hasOwnOrder ? above->EffectiveOrder() : order;
}

void Canvas::OnCreated()
{
    FitScreen();
}

void Canvas::OnEnabled()
{
    canvases.push_back(this);
    FitScreen();
}

void Canvas::OnDisabled()
{
    std::erase(canvases, this);
}

float Canvas::Scale() const
{
    const Vec2 scales = screenSize / reference;
    return scalesByHeight ? scales.y : std::min(scales.x, scales.y);
}

// A screen canvas lies in the plane z = 0 with its lower left corner at the origin, a unit a unit.
void Canvas::FitScreen()
{
    if (place != CanvasPlace::Screen || !IsRoot())
        return;
    Rectangle* rectangle = Get<Rectangle>();
    if (!rectangle)
        return;
    const Vec2 size = screenSize / Scale();
    rectangle->SetAnchor(Vec2(0));
    rectangle->SetPivot(Vec2(0.5f));
    rectangle->SetSizeDelta(size);
    Object().SetLocalPose({Vec3(size / 2.0f, 0)});
}

Vec2 Canvas::ToScreen(const Vec3& worldPoint) const
{
    return Vec2(worldPoint) * Scale();
}

Vec3 Canvas::FromScreen(const Vec2& pixels) const
{
    return Vec3(pixels / Scale(), 0);
}

const Vec2& Canvas::ScreenSize()
{
    return screenSize;
}

void Canvas::SetScreenSize(const Vec2& pixels)
{
    if (pixels == screenSize || pixels.x < 1 || pixels.y < 1)
        return;
    screenSize = pixels;
    for (Canvas* canvas : canvases)
        canvas->FitScreen();
}

// Grows out of all on which their order rests: the tree, who is alive, and the numbers that they have.
static size_t StateOfOrder()
{
    size_t state = SceneObject::TreeChanges();
    for (const Canvas* canvas : canvases)
        state =
            state * 31 + std::hash<const Canvas*>()(canvas) + size_t(canvas->order * 2 + canvas->hasOwnOrder);
    return state;
}

const std::vector<Canvas*>& Canvas::InOrder()
{
    static size_t sortedState = 0;
    if (StateOfOrder() == sortedState)
        return canvases;
    SortIfNeeded(canvases, [](const Canvas* left, const Canvas* right) {
        const int leftOrder = left->EffectiveOrder(), rightOrder = right->EffectiveOrder();
        return leftOrder != rightOrder ? leftOrder < rightOrder
                                       : left->Object().StandsBefore(right->Object());
    });
    sortedState = StateOfOrder();
    return canvases;
}
