/*
 * Copies a car out of its Content template at the given pose; an unknown key gives null.
 */
#include "state/CarLoader.h"

#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"

SceneObject* CarLoader::Instantiate(const std::string& key, const Vec3& position, const Quat& rotation)
{
    const SceneObject* model = Content::Template(key);
    return model ? model->Instantiate(position, rotation) : nullptr;
}
