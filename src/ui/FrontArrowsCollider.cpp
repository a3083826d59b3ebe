#include "ui/FrontArrowsCollider.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"

KIND(FrontArrowsCollider, Component) {}

void FrontArrowsCollider::OnTriggerEntered(Collider& visitor)
{
    if (visitor.Object().HasTag("Arrows"))
        visitor.Object().Destroy();
}
