/*
 * Collects the drawables below its object when it is enabled, then writes one float into the
 * values of each on every frame.
 */
#include "town/MaterialChanger.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(MaterialChanger, Component)
{
    FIELD(_value);
    FIELD(_changeMaterialSetting);
    OPERATION(SetNewValueForAllMaterial);
    OPERATION(FindAllMaterialInChild);
}

void MaterialChanger::FindAllMaterialInChild()
{
    _renderers.clear();
    for (Drawable* renderer : Object().GetAllBelow<Drawable>())
        _renderers.emplace_back(renderer);
}

void MaterialChanger::SetNewValueForAllMaterial(float value)
{
    const PropertyId setting(_changeMaterialSetting);
    // A drawable may have gone since the last search, so empty references are skipped.
    for (const Ref<Drawable>& renderer : _renderers)
        if (renderer)
            renderer->values.SetFloat(setting, value);
}
