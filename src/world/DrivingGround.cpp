#include "world/DrivingGround.h"

#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/ui/Label.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarTrailer.h"
#include "packages/vehicle/DrivingStyle.h"
#include "packages/vehicle/PlayerCar.h"
#include "packages/vehicle/RCC_CarModes.h"
#include "state/cars/CarLoader.h"
#include "state/cars/ComHeight.h"

KIND(DrivingGround, Component)
{
    FIELD(start);
    FIELD(towed);
    FIELD(title);
    FIELD(car);
}

static constexpr int CarCount = 103;

void DrivingGround::OnStarted()
{
    if (towed)
        towed->SetEnabled(false);
    TakeCar(car);
}

void DrivingGround::TakeCar(int number)
{
    if (towed && towed->Get<CarTrailer>())
        towed->Get<CarTrailer>()->Detach();
    if (driven)
        driven->Object().Destroy();
    car = (number + CarCount) % CarCount;
    SceneObject* made = CarLoader::Instantiate(CarLoader::KeyFor(car), start->Position(), start->Rotation());
    driven = made->Get<CarController>();
    driven->centerOfMass->Get<ComHeight>()->ApplyComY();
    if (SceneObject* sound = made->FindChild("EngineSound"))
        sound->SetActive(true);
    PlayerCar::Register(*driven);
    ShowTitle();
}

void DrivingGround::HookOn()
{
    if (!towed)
        return;
    auto* trailer = towed->Object().GetOrAdd<CarTrailer>();
    if (trailer->Truck()) {
        trailer->Detach();
        return;
    }
    const SceneObject& truck = driven->Object();
    towed->Get<Body>()->SetKinematic(false);
    towed->Object().SetPositionAndRotation(truck.Position() - truck.Forward() * 5.2f, truck.Rotation());
    trailer->AttachTo(*driven);
}

void DrivingGround::ShowTitle()
{
    if (title)
        title->SetText("Car " + std::to_string(car) + " · " + DrivingStyle::Selected().name + " · " +
                       driven->Get<RCCExtensions::RCC_CarModes>()->CurrentMode().name);
}

void DrivingGround::OnFrame()
{
    if (Input::WentDown(Key::N))
        TakeCar(car + 1);
    if (Input::WentDown(Key::B))
        TakeCar(car - 1);
    if (Input::WentDown(Key::R))
        TakeCar(car);
    if (Input::WentDown(Key::T))
        HookOn();
    if (Input::WentDown(Key::L))
        driven->areLowBeamsOn = !driven->areLowBeamsOn;
    if (Input::WentDown(Key::G)) {
        driven->Get<RCCExtensions::RCC_CarModes>()->NextMode();
        ShowTitle();
    }
    if (Input::WentDown(Key::P)) {
        DrivingStyle::Select((DrivingStyle::SelectedIndex() + 1) % int(DrivingStyle::All().size()));
        ShowTitle();
    }
}
