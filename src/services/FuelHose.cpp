#include "services/FuelHose.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"
#include "engine/render/Material.h"
#include "engine/render/Tube.h"

#include <algorithm>
#include <array>

KIND(Hearthforge::FuelHose, Component)
{
    FIELD(anchor);
    FIELD(stubLocal);
    FIELD(length);
    FIELD(radius);
}

namespace Hearthforge {

void FuelHose::OnStarted()
{
    SceneObject* drawn = SceneObject::Create("FuelHose");
    hose = drawn->Add<Tube>();
    hose->radius = radius;
    hose->shadowMode = ShadowMode::Off;
    hose->materials.Set(0, Material::Find("Hose"));
    hose->values.SetColor(PropertyId("_BaseColor"), {0.05f, 0.05f, 0.06f, 1});
    RayHit below;
    const Vec3 start = anchor->Position();
    ground = Physics::Ray(start, -Space::Up, 3, below) ? below.point.y : start.y - 1.2f;
}

void FuelHose::OnDestroyed()
{
    if (hose)
        hose->Object().Destroy();
}

void FuelHose::OnLateFrame()
{
    const Vec3 end = Object().PointToWorld(stubLocal);
    if (glm::distance(end, lastEnd) < 0.001f)
        return;
    lastEnd = end;
    hose->endRadius = radius * Object().Scale().x; // the player holds a smaller nozzle, but nearer
    Hang(anchor->Position(), end);
}

void FuelHose::Hang(const Vec3& start, const Vec3& end)
{
    std::array<Vec3, 17> places;
    const float slack = std::max(length - glm::distance(start, end), 0.0f);
    const Vec3 middle = (start + end) / 2.0f - Space::Up * (slack * 0.6f);
    for (size_t i = 0; i < places.size(); ++i) {
        const float part = float(i) / float(places.size() - 1);
        places[i] = glm::mix(glm::mix(start, middle, part), glm::mix(middle, end, part), part);
        places[i].y = std::max(places[i].y, ground + radius);
    }
    hose->Bend(places);
}

}
