#include "town/ToggleMaterials.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(ToggleMaterials, Component)
{
    FIELD(material);
    FIELD(meshmaterialsID);
    OPERATION(Togglematerial);
}

void ToggleMaterials::Togglematerial()
{
    if (material.Count() == 0)
        return;
    meshes = Get<Drawable>().Get();
    meshes->materials.Set(size_t(meshmaterialsID), material.At(size_t(_currentIndex)));
    _currentIndex = (_currentIndex + 1) % int32_t(material.Count());
}
