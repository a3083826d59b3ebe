#include "minigames/online/NameBoard.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"

KIND(NameBoard, Component)
{
    FIELD(text);
}

void NameBoard::Write(std::string_view name)
{
    text->SetText(name);
}

void NameBoard::OnLateFrame()
{
    if (const Camera* camera = Camera::Main())
        Object().SetRotation(camera->Object().Rotation());
}
