/*
 * Tests points against a mask's rectangle and reports to the canvas when a mask is switched on or
 * off.
 */
#include "engine/ui/Mask.h"

#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

KIND(Mask, Component)
{
    FIELD(usesShape);
    FIELD(showsShape);
}

bool Mask::LetsThrough(const SceneObject& object, const Vec3& point)
{
    const Mask* mask = object.Get<Mask>();
    const Rectangle* rectangle = object.Get<Rectangle>();
    // The rectangle alone decides, even with usesShape; without an enabled mask everything passes.
    return !mask || !mask->IsEnabled() || !rectangle ||
           rectangle->LocalArea().Contains(rectangle->WorldToLocal(point));
}

void Mask::OnEnabled()
{
    Canvas::NoteChange(Object());
}

void Mask::OnDisabled()
{
    Canvas::NoteChange(Object());
}
