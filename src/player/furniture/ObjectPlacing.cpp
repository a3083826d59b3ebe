#include "player/furniture/ObjectPlacing.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "player/furniture/PhysicalEquipmentDetails.h"

#include <cmath>

KIND(Hearthforge::ObjectPlacing, Component) {}

namespace Hearthforge {

static constexpr float CheckPeriod = 0.2f; // seconds
static constexpr float LevelEnough = 0.7f; // upward part of a floor's normal
static constexpr float UprightEnough = 0.3f;

// Only its picture is there: it stands in nobody's way. Its trigger feels what it touches.
void ObjectPlacing::OnCreated()
{
    isPoster = Get<PhysicalEquipmentDetails>()->equipmentType == EquipmentType::Poster;
    Object().SetTag("Untagged"); // nobody can use it yet
    if (SceneObject* solid = Object().FindChild("Solid"))
        solid->SetActive(false);
    Object().Add<Body>()->SetKinematic(true);
    for (Drawable* part : Object().GetAllBelow<Drawable>()) {
        for (size_t slot = 0; slot < part->materials.Count(); ++slot)
            part->materials.Set(slot, Material::Find("Hologram"));
        part->shadowMode = ShadowMode::Off;
    }
    if (const Camera* eyes = Camera::Main(); eyes && !isPoster)
        turned = Space::YawTowards(-eyes->Object().Forward());
}

void ObjectPlacing::HoldAt(const Vec3& point, const Vec3& surface, bool staysThere)
{
    isSurfaceRight = staysThere && (isPoster ? std::abs(surface.y) < UprightEnough : surface.y > LevelEnough);
    // A poster's face is its right side.
    Object().SetPositionAndRotation(point,
                                    isPoster ? Space::FromEuler({turned, Space::YawTowards(surface) - 90, 0})
                                             : Space::Yaw(turned));
}

void ObjectPlacing::Turn(float degrees)
{
    turned += degrees;
}

void ObjectPlacing::OnTriggerEntered(Collider& /*visitor*/)
{
    if (!isPoster)
        isTriggeringCorrect = true;
}

void ObjectPlacing::OnTriggerStayed(Collider& /*visitor*/)
{
    if (isPoster)
        isTriggeringCorrect = true;
}

void ObjectPlacing::OnTriggerLeft(Collider& /*visitor*/)
{
    if (isPoster)
        isTriggeringCorrect = false;
}

void ObjectPlacing::OnFrame()
{
    if (Clock::GameTime() <= LastTime + CheckPeriod)
        return;
    LastTime = Clock::GameTime();
    CanLocate = isTriggeringCorrect && isSurfaceRight;
    Show(CanLocate ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
}

void ObjectPlacing::OnDisabled()
{
    CanLocate = false;
    isTriggeringCorrect = false;
}

void ObjectPlacing::Show(const Color& color)
{
    for (Drawable* part : Object().GetAllBelow<Drawable>())
        part->values.SetColor(PropertyId("_EmissionColor"), color);
}

}
