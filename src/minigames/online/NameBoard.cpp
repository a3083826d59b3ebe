#include "minigames/online/NameBoard.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"

#include <algorithm>

KIND(NameBoard, Component)
{
    FIELD(text);
}

void NameBoard::Write(std::string_view name)
{
    constexpr float Widest = 520; // units: nobody hides the road from the others
    text->SetText(name);
    text->fontSize *= std::min(1.0f, Widest / std::max(text->PreferredSize().x, 1.0f));
    text->Mark();
}

void NameBoard::OnCreated()
{
    size = Object().LocalScale();
}

// It grows with the distance, or nobody could read it across the road.
void NameBoard::OnLateFrame()
{
    constexpr float Near = 7, Largest = 6; // metres; times its size
    const Camera* camera = Camera::Main();
    if (!camera)
        return;
    const float away = glm::distance(camera->Object().Position(), Object().Position());
    Object().SetLocalScale(size * std::clamp(away / Near, 1.0f, Largest));
    Object().SetRotation(camera->Object().Rotation());
}
