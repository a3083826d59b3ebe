#include "town/ChangeMaterials.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(ChangeMaterials, Component)
{
    FIELD(material);
    FIELD(materialsID);
    OPERATION(Changematerial);
}

void ChangeMaterials::Changematerial(const std::string& materialName)
{
    for (const std::shared_ptr<Material>& each : material.All())
        if (each->Name() == materialName) {
            meshes = Get<Drawable>().Get();
            meshes->materials.Set(size_t(materialsID), each);
        }
}
