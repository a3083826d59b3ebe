/*
 * Swaps the emission of the first material of each mesh below the object for one even colour, and
 * puts it back. OnCreated notes map and colour beforehand; Enable and Disable only write to the
 * parts found then.
 */
#include "world/OutlineEffect.h"

#include "engine/core/Members.h"
#include "engine/render/MeshRenderer.h"

KIND(OutlineEffect, Component)
{
    FIELD(endColor);
    OPERATION(Enable);
    OPERATION(Disable);
}

static const PropertyId EmissionMapProperty("_EmissionMap"), EmissionColorProperty("_EmissionColor");

void OutlineEffect::OnCreated()
{
    for (MeshRenderer* mesh : Object().GetAllBelow<MeshRenderer>()) {
        if (mesh->materials.Count() == 0 || !mesh->materials.At(0))
            continue;
        const std::shared_ptr<Material>& paint = mesh->materials.Own(0);
        paint->SetKeyword(Keyword("_EMISSION"), true);
        parts.push_back(
            {paint, paint->GetTexture(EmissionMapProperty), paint->GetColor(EmissionColorProperty)});
    }
}

void OutlineEffect::Enable()
{
    for (const Part& part : parts) {
        part.paint->SetTexture(EmissionMapProperty, nullptr);
        part.paint->SetColor(EmissionColorProperty, endColor);
    }
}

void OutlineEffect::Disable()
{
    for (const Part& part : parts) {
        part.paint->SetTexture(EmissionMapProperty, part.ownMap);
        // The emission keyword stays on from OnCreated, so a part without a map of its own is set
        // to black rather than to its noted colour.
        part.paint->SetColor(EmissionColorProperty, part.ownMap ? part.ownColor : Color{0, 0, 0, 1});
    }
}
