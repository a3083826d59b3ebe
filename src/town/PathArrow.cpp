/*
 * Turns an arrow towards home as seen from the main camera, and hides it while a route is set.
 */
#include "town/PathArrow.h"

#include "engine/core/Math.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "town/InsidehomeCollider.h"
#include "town/WorldMapRoute.h"

KIND(PathArrow, Component)
{
    ORDER(7); // cameras have moved by then
}

// Its model points down. Seen from behind, ahead is up.
void PathArrow::OnLateFrame()
{
    constexpr float Tilt = 38; // degrees
    const InsidehomeCollider* home = InsidehomeCollider::instance.Get();
    const Camera* camera = Camera::Main();
    const WorldMapRoute* route = WorldMapRoute::instance.Get();
    const bool isLed = route && route->HasRoute(); // elsewhere, perhaps
    // Hides the mesh and not the object, so that this method keeps running and can show it again.
    Get<MeshRenderer>()->SetEnabled(home && camera && !isLed);
    if (!home || !camera)
        return;
    const float yaw = Space::YawTowards(camera->Object().Forward());
    // Home's direction relative to the view: with home at 90 degrees and the camera at 60 it is
    // 30. Forward is turned by 30, tilted by 38, then turned by 60 back into the world.
    const float turn = Space::YawTowards(home->Object().Position() - Object().Position()) - yaw;
    const Vec3 way = Space::Yaw(yaw) * Space::FromEuler({-Tilt, 0, 0}) * Space::Yaw(turn) * Space::Forward;
    Object().SetRotation(Space::Between(-Space::Up, way));
}
