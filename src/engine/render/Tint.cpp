#include "engine/render/Tint.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(Tint, Component)
{
    FIELD(material);
    FIELD(property);
    FIELD(color);
}

void Tint::Apply()
{
    const PropertyId named(property);
    for (Drawable* drawable : Object().GetAllBelow<Drawable>(true))
        for (size_t slot = 0; slot < drawable->materials.Count(); ++slot)
            if (drawable->materials.At(slot)->Name() == material)
                drawable->materials.Own(slot)->SetColor(named, color);
}
