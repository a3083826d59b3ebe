/*
 * Puts one lamp at the end of its car's body and switches it by the state of the CarController
 * above it. OnFrame compares IsOn with isShining and calls Shine only on a change, so the walk
 * through the car's components isn't made each frame.
 */
#include "packages/vehicle/CarLight.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/Tint.h"
#include "packages/vehicle/CarController.h"

KIND(CarLight, Component)
{
    FIELD(type);
}

void CarLight::OnStarted()
{
    StandAtTheCarsEnd();
}

// Cars are of all lengths: the first collider is the lower body.
void CarLight::StandAtTheCarsEnd()
{
    const CarController* car = Object().GetAbove<CarController>();
    const BoxCollider* body = car ? car->Get<BoxCollider>().Get() : nullptr;
    if (!body)
        return;
    // This needs the front lights to stand before all others in CarLightType.
    const bool isInFront = type <= CarLightType::HighBeam;
    const float away = isInFront ? 0.05f : 0.8f; // from nearer, it would burn a spot into the boot
    // With a body 4 m long about 0, a headlight stands at 2.05 and a tail light at -2.8.
    const float end = body->center.z + (isInFront ? 1 : -1) * (body->size.z / 2 + away);
    const Vec3 now = car->Object().PointToLocal(Object().Position());
    Object().SetPosition(car->Object().PointToWorld({now.x, body->center.y + 0.1f * body->size.y, end}));
}

bool CarLight::IsOn() const
{
    const CarController* car = Object().GetAbove<CarController>();
    if (!car || !car->IsActiveAndEnabled())
        return false;
    switch (type) {
    case CarLightType::HeadLight:
        return car->areLowBeamsOn;
    case CarLightType::HighBeam:
        return car->areHighBeamsOn;
    case CarLightType::Tail:
        return car->areLowBeamsOn || car->areHighBeamsOn;
    case CarLightType::Brake:
        // The brake that CarController puts on to hold a standing car counts as well, so the light
        // shines at rest while the engine runs.
        return car->IsEngineRunning() && car->IsBraking();
    case CarLightType::Reverse:
        return car->IsEngineRunning() && car->gearbox.direction < 0;
    }
    return false;
}

void CarLight::OnFrame()
{
    if (const bool isOn = IsOn(); isOn != isShining)
        Shine(isOn);
}

void CarLight::OnDisabled()
{
    if (isShining)
        Shine(false);
}

void CarLight::Shine(bool isOn)
{
    isShining = isOn;
    if (Light* light = Get<Light>())
        light->SetEnabled(isOn);
    // The model's lamps glow together, front and rear.
    const CarController* car = Object().GetAbove<CarController>();
    if (!car || type != CarLightType::HeadLight)
        return;
    // Each tint of the car with this property is set, so a headlight switches the rear lamps' glow
    // as well, whatever the tail lights do.
    for (Component* component : car->Object().AllComponents())
        if (component->GetKind().IsA(*kindOf<Tint>))
            if (auto* tint = static_cast<Tint*>(component); tint->property == "_GlowColor") {
                tint->color = isOn ? Color() : Color{0, 0, 0, 1};
                tint->Apply();
            }
}
