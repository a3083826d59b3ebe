#include "packages/vehicle/CarPicture.h"

#include "engine/core/SceneObject.h"
#include "engine/render/MeshRenderer.h"
#include "packages/vehicle/RollingWheels.h"

MeshRenderer* CarPicture::CopyInto(SceneObject& object, const SceneObject& car, RollingWheels& wheels,
                                   float height)
{
    SceneObject* model = car.FindChild("Model")->Instantiate(&object);
    car.FindChild("Shade")->Instantiate(&object);
    const Ref<MeshRenderer> main = model->GetBelow<MeshRenderer>();
    for (const char* name : {"WheelFL", "WheelFR", "WheelRL", "WheelRR"}) {
        const SceneObject& place = *car.FindChild(name);
        const SceneObject& drawn = *place.FindChild("wheel");
        SceneObject* wheel = drawn.Instantiate(&object);
        wheel->SetLocalPosition(place.LocalPosition() + drawn.LocalPosition());
        wheel->Get<MeshRenderer>()->detailOf = main;
        wheels.Add(*wheel, place.LocalPosition().z > 0, place.LocalPosition().y + height);
    }
    return main.Get();
}
