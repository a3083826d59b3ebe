/*
 * Finds how large an element would like to be by merging the wishes of its enabled layout parts,
 * so that groups and fitters needn't know what it holds.
 */
#include "engine/ui/LayoutPart.h"

#include "engine/core/Members.h"

KIND(LayoutPart, Component) {}
KIND(LayoutElement, LayoutPart)
{
    FIELD(isIgnored);
    FIELD(minSize);
    FIELD(preferredSize);
    FIELD(flexibleSize);
}

void WantedSize::Include(const WantedSize& other)
{
    min = std::max(min, other.min);
    preferred = std::max(preferred, other.preferred);
    flexible = std::max(flexible, other.flexible);
}

WantedSize LayoutPart::WantedBy(const SceneObject& element, int axis)
{
    WantedSize wanted;
    const LayoutElement* own = nullptr;
    for (const Component* component : element.AllComponents()) {
        if (!component->IsEnabled() || !component->GetKind().IsA(*kindOf<LayoutPart>))
            continue;
        if (component->GetKind().IsA(*kindOf<LayoutElement>))
            own = static_cast<const LayoutElement*>(component);
        else
            wanted.Include(static_cast<const LayoutPart*>(component)->Wanted(axis));
    }
    // Applied after the loop, so the order of the components doesn't matter. A value below 0
    // leaves the merged wish as it is.
    if (own) {
        if (own->minSize[axis] >= 0)
            wanted.min = own->minSize[axis];
        if (own->preferredSize[axis] >= 0)
            wanted.preferred = own->preferredSize[axis];
        if (own->flexibleSize[axis] >= 0)
            wanted.flexible = own->flexibleSize[axis];
    }
    // A least size of 120 lifts a wish of 80 to 120; callers can count on preferred not being
    // below min.
    wanted.preferred = std::max(wanted.preferred, wanted.min);
    return wanted;
}
