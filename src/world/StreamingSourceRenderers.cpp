/*
 * Turns off the listed renderers and objects once, on creation, passing over missing ones.
 */
#include "world/StreamingSourceRenderers.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(Dunmarrow::Streaming::StreamingSourceRenderers, Component)
{
    FIELD(staticRenderers);
    FIELD(treeRenderers);
    FIELD(hideObjects);
}

namespace Dunmarrow::Streaming {

void StreamingSourceRenderers::OnCreated()
{
    // Only the drawing stops here; the objects themselves stay active, unlike those in hideObjects
    // below.
    for (const auto* renderers : {&staticRenderers, &treeRenderers})
        for (const Ref<Drawable>& renderer : *renderers)
            if (renderer)
                renderer->SetEnabled(false);
    for (const Ref<SceneObject>& object : hideObjects)
        if (object)
            object->SetActive(false);
}

}
