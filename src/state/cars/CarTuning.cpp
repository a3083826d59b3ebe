// Engine, suspension, spoilers and body parts of an owned car, from its record.
#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/GroundPatch.h"
#include "engine/render/LineRenderer.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarWheel.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/EngineTuning.h"
#include "state/cars/OwnedCar.h"
#include "trading/ShowroomParkingSpots.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

static constexpr int32_t None = -1;
static constexpr float ShortestSpring = 0.05f, UsualSpring = 0.15f, LongestSpring = 0.5f; // metres

MEMBERS(Hearthforge::CarCustomization)
{
    OPERATION(AddEnginePowerMulti);
    OPERATION(AddSuspensionMulti);
    OPERATION(AddSpoilersMulti);
}

namespace Hearthforge {

bool CarCustomization::AddEnginePower()
{
    static constexpr std::array<float, 3> Added{15, 30, 50}; // newton metres
    const int32_t level = OwnedCar(CarPrefId).Get(CarKeys::Engine, None);
    SetEnginePower(level >= 0 && size_t(level) < Added.size() ? Added[size_t(level)] : 0);
    if (currentRcc) {
        currentRcc->hasTurbo = level == 1 || level == 2;
        currentRcc->hasNitrous = level == 2;
    }
    return true;
}

void CarCustomization::SetEnginePower(float torque)
{
    enginePower = torque;
    EngineTuning::Apply(Object());
}

bool CarCustomization::AddSuspension()
{
    const OwnedCar car(CarPrefId);
    SetSuspension(true, car.Get(CarKeys::SuspensionFront, UsualSpring));
    SetSuspension(false, car.Get(CarKeys::SuspensionRear, UsualSpring));
    AddCamberMulti(car.Get(CarKeys::CamberFront), car.Get(CarKeys::CamberRear));
    return true;
}

// The longer the springs, the higher the car stands on them.
void CarCustomization::SetSuspension(bool ofFront, float distance)
{
    constexpr float Part = 0.4f; // of what a spring is longer
    float lift = 0;
    for (CarWheel* wheel : Object().GetAllBelow<CarWheel>(true)) {
        if (wheel->IsFront() != ofFront)
            continue;
        float& spring = wheel->Collider().suspensionDistance;
        lift = Part * (std::clamp(distance, ShortestSpring, LongestSpring) - spring);
        spring += lift / Part;
        SceneObject& hub = wheel->Object();
        hub.SetLocalPosition(hub.LocalPose().position - Space::Up * lift);
    }
    if (lift != 0)
        StandHigher(ofFront, lift);
}

// One that is driven rises by itself; its shade and its light stay on the road.
void CarCustomization::StandHigher(bool inFront, float lift)
{
    const auto lower = [lift](SceneObject& onRoad) {
        onRoad.SetLocalPosition(onRoad.LocalPose().position - Space::Up * (lift / 2));
    };
    for (const GroundPatch* shade : Object().GetAllBelow<GroundPatch>(true))
        lower(shade->Object());
    for (const LineRenderer* light : Object().GetAllBelow<LineRenderer>(true))
        if (light->liesFlat)
            lower(light->Object());
    if (Body* body = Get<Body>(); body && !body->IsKinematic()) {
        body->Wake();
    } else {
        constexpr float Wheelbase = 2.6f; // metres, about
        const float nose = glm::degrees(std::atan(lift / Wheelbase)) * (inFront ? -1 : 1);
        Object().SetPositionAndRotation(Object().Position() + Space::Up * (lift / 2),
                                        Object().Rotation() * Space::FromEuler({nose, 0, 0}));
    }
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->Measure(Object());
}

bool CarCustomization::AddSpoilers()
{
    for (const Ref<SceneObject>& spoiler : Spoilers)
        spoiler->SetActive(false);
    const int32_t fitted = OwnedCar(CarPrefId).Get(CarKeys::Spoiler, None);
    if (fitted == None)
        return true;
    if (fitted < 0 || size_t(fitted) >= Spoilers.size())
        return false;
    Spoilers[size_t(fitted)]->SetActive(true);
    return true;
}

namespace {

struct Mount {
    const CarKey<int32_t>& key;
    const char* model; // its number comes next
    std::vector<Ref<SceneObject>> CarCustomization::*targets;
    std::vector<Ref<SceneObject> CarCustomization::*> fitted; // two: one for each child of the target
};

const Mount& MountOf(BodyPart part)
{
    using Car = CarCustomization;
    static const std::array<Mount, 5> mounts{{
        {CarKeys::TowingHook,
         "TowingHooks/TowingHook",
         &Car::TowingHooksTarget,
         {&Car::TowingHookCustomPrefab}},
        {CarKeys::Hood, "Hoods/Hood", &Car::HoodsTarget, {&Car::HoodCustomPrefab}},
        {CarKeys::FrontLip, "FrontLips/Lip", &Car::FrontLipsTarget, {&Car::FrontLipCustomPrefab}},
        {CarKeys::RoofTop, "RoofTop/rooftop", &Car::RoofTopsTarget, {&Car::RoofTopCustomPrefab}},
        {CarKeys::SideSkirts,
         "SideSkirts/sideskirt",
         &Car::SideSkirtsTarget,
         {&Car::SideSkirtCustomPrefab0, &Car::SideSkirtCustomPrefab1}},
    }};
    return mounts[size_t(part)];
}

}

bool CarCustomization::AddBodyParts()
{
    bool areAllFitted = true;
    for (const BodyPart part :
         {BodyPart::TowingHook, BodyPart::Hood, BodyPart::FrontLip, BodyPart::RoofTop, BodyPart::SideSkirts})
        areAllFitted &= AddBodyPart(part);
    return areAllFitted;
}

bool CarCustomization::AddBodyPart(BodyPart part)
{
    return FitBodyPart(part, OwnedCar(CarPrefId).Get(MountOf(part).key, None));
}

bool CarCustomization::FitBodyPart(BodyPart part, int32_t number)
{
    RemoveBodyPart(part);
    const Mount& mount = MountOf(part);
    if (number == None)
        return true;
    const std::vector<Ref<SceneObject>>& targets = this->*mount.targets;
    if (number < 0 || size_t(number) >= targets.size() || !targets[size_t(number)])
        return false;
    const SceneObject* model = Content::Template(fmt::format("TuningParts/{}{}", mount.model, number));
    if (!model)
        return false;
    SceneObject* target = targets[size_t(number)].Get();
    for (size_t i = 0; i < mount.fitted.size(); ++i) {
        SceneObject* fitted = model->Instantiate(mount.fitted.size() > 1 ? target->Child(i).Get() : target);
        fitted->SetLocalPose({});
        this->*mount.fitted[i] = fitted;
    }
    return true;
}

void CarCustomization::RemoveBodyPart(BodyPart part)
{
    const Mount& mount = MountOf(part);
    if (std::ranges::all_of(mount.fitted, [this](auto fitted) { return bool(this->*fitted); }))
        for (const auto fitted : mount.fitted)
            (this->*fitted)->Destroy();
}

// --- values that aren't kept -------------------------------------------------------------------------------

void CarCustomization::AddEnginePowerMulti(int32_t level)
{
    if (level >= 1 && level <= 3)
        SetEnginePower(50.0f * float(level));
}

void CarCustomization::AddSuspensionMulti(float front, float rear)
{
    if (front >= ShortestSpring)
        SetSuspension(true, front);
    if (rear >= ShortestSpring)
        SetSuspension(false, rear);
}

void CarCustomization::AddCamberMulti(float front, float rear)
{
    for (CarWheel* wheel : Object().GetAllBelow<CarWheel>(true)) {
        const float lean = wheel->IsFront() ? front : rear;
        if (std::exchange(wheel->camber, lean) != lean)
            wheel->LeanModel();
    }
}

bool CarCustomization::AddBodyPartMulti(BodyPart part, int32_t number)
{
    return FitBodyPart(part, number);
}

void CarCustomization::AddSpoilersMulti(int32_t spoiler)
{
    if (spoiler >= 0 && size_t(spoiler) < Spoilers.size())
        Spoilers[size_t(spoiler)]->SetActive(true);
    else if (spoiler < 0)
        for (const Ref<SceneObject>& each : Spoilers)
            each->SetActive(false);
}

}
