#include "packages/vehicle/CarPicture.h"

#include "engine/anim/Animator.h"
#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/render/GroundPatch.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Tint.h"
#include "engine/ui/Label.h"
#include "packages/vehicle/RollingWheels.h"

void CarPicture::CopyInto(SceneObject& object, const SceneObject& car, RollingWheels& wheels, float height)
{
    SceneObject* model = car.FindChild("Model")->Instantiate(&object);
    car.FindChild("Shade")->Instantiate(&object);
    const Ref<MeshRenderer> main = model->GetBelow<MeshRenderer>(true); // the car may still be hidden
    for (const char* name : {"WheelFL", "WheelFR", "WheelRL", "WheelRR"}) {
        const SceneObject& place = *car.FindChild(name);
        const SceneObject& drawn = *place.FindChild("wheel");
        SceneObject* wheel = drawn.Instantiate(&object);
        wheel->SetLocalPosition(place.LocalPosition() + drawn.LocalPosition());
        wheel->Get<MeshRenderer>()->detailOf = main;
        wheels.Add(*wheel, place.LocalPosition().z > 0, place.LocalPosition().y + height);
    }
}

SceneObject* CarPicture::SeatDriver(SceneObject& object, const SceneObject& car, const SceneObject& person)
{
    constexpr float Seated = -0.51f; // from the seat to where he would stand
    SceneObject* driver = person.Instantiate(&object);
    const SceneObject& seat = *car.FindPath("Seats/Driver");
    driver->SetLocalScale(seat.LocalScale());
    driver->SetLocalPosition(seat.LocalPosition() + Vec3(0, Seated, 0) * seat.LocalScale());
    Animator* animator = driver->GetOrAdd<Animator>();
    animator->states = Content::Load<StateMachine>("person");
    animator->firstState = "Drive";
    driver->SetActive(false);
    return driver;
}

SceneObject* CarPicture::AddBeams(SceneObject& object, float length, float height)
{
    SceneObject* beams = SceneObject::Create("Beams", &object);
    beams->SetLocalPosition({0, 0.03f - height, length / 2 + 6});
    GroundPatch* lit = beams->Add<GroundPatch>();
    lit->materials.Set(0, Material::Find("RoadLight"));
    lit->size = {5, 13};
    beams->SetActive(false);
    return beams;
}

std::vector<SceneObject*> CarPicture::AddPlates(SceneObject& object, const SceneObject& car,
                                                std::string_view number)
{
    const Ref<MeshRenderer> main = object.FindChild("Model")->GetBelow<MeshRenderer>(true);
    std::vector<SceneObject*> plates;
    for (const char* name : {"FrontPlate", "RearPlate"}) {
        SceneObject* plate = car.FindChild(name)->Instantiate(&object);
        plate->GetBelow<MeshRenderer>(true)->detailOf = main;
        plate->GetBelow<Label>(true)->SetText(number);
        plate->SetActive(false);
        plates.push_back(plate);
    }
    return plates;
}

Tint* CarPicture::AddTint(SceneObject& object, const char* property, const Color& color)
{
    Tint* tint = object.Add<Tint>();
    tint->material = "CarPaint";
    tint->property = property;
    tint->color = color;
    tint->Apply();
    return tint;
}
