#include "world/StreamingSourceRenderers.h"

#include "engine/core/Members.h"
#include "engine/render/Drawable.h"

KIND(StreamingSourceRenderers, Component)
{
    FIELD(staticRenderers);
    FIELD(treeRenderers);
    FIELD(hideObjects);
}

void StreamingSourceRenderers::OnCreated()
{
    for (const auto* renderers : {&staticRenderers, &treeRenderers})
        for (const Ref<Drawable>& renderer : *renderers)
            if (renderer)
                renderer->SetEnabled(false);
    for (const Ref<SceneObject>& object : hideObjects)
        if (object)
            object->SetActive(false);
}
