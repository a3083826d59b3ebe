#include "world/EdgeGlow.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Drawable.h"

void EdgeGlow::Set(const SceneObject& object, const Color& color)
{
    if (parts.empty())
        for (Drawable* part : object.GetAllBelow<Drawable>(true))
            parts.push_back(part);
    Show(color);
}

void EdgeGlow::Show(const Color& color) const
{
    static const PropertyId emission("_EmissionColor");
    for (const Ref<Drawable>& part : parts)
        if (part)
            part->values.SetColor(emission, color);
}
