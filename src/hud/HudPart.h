// Parts of the HUD that a scene may leave out.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/ui/Label.h"

namespace HudPart {

inline void Show(const Ref<SceneObject>& part, bool isShown)
{
    if (part)
        part->SetActive(isShown);
}

inline void Write(const Ref<Label>& label, std::string_view text)
{
    if (label)
        label->SetText(text);
}

}
