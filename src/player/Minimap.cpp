#include "player/Minimap.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"

KIND(Hearthforge::Minimap, Component)
{
    ORDER(2); // the player has turned by then
    FIELD(player);
    OPERATION(Click_ZoomIn);
    OPERATION(Click_ZoomOut);
}

namespace Hearthforge {

static constexpr float Step = 5, Nearest = 30, Farthest = 70; // half the height in metres

void Minimap::OnLateFrame()
{
    if (!player)
        return;
    Vec3 position = player->Position();
    position.y = Object().Position().y;
    const float yaw = Space::ToEuler(player->Rotation()).y;
    Object().SetPositionAndRotation(position, Space::FromEuler({90, yaw, 0}));
}

void Minimap::Click_ZoomIn()
{
    Camera* camera = Get<Camera>();
    if (camera && camera->orthographicSize > Nearest)
        camera->orthographicSize -= Step;
}

void Minimap::Click_ZoomOut()
{
    Camera* camera = Get<Camera>();
    if (camera && camera->orthographicSize < Farthest)
        camera->orthographicSize += Step;
}

}
