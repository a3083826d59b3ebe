#include "market/CarVisit.h"

#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "state/GlobalFunctions.h"
#include "state/PaidAhead.h"
#include "state/cars/CarsInfo.h"
#include "ui/Utils.h"

void CarVisit::Offer(SceneObject& popup, int32_t carId)
{
    popup.FindPath("Plate/View/Car")->Get<Picture>()->SetSprite(Hearthforge::CarsInfo::PictureOf(carId));
    popup.FindPath("Plate/Ways/Pay/Face/Price")
        ->Get<Label>()
        ->SetText(Utils::FormatPrice(GlobalFunctions::TeleportToCarCost, false));
    popup.SetActive(true);
}

void CarVisit::Pay(const Hearthforge::Till::Give& go)
{
    const Hearthforge::Price price = Hearthforge::Coins(GlobalFunctions::TeleportToCarCost);
    Hearthforge::Till::Sell(price, {"teleport", "to_car"}, [&] {
        PaidAhead::Note(price, PaidAhead::Ride);
        go();
    });
}

static void Blink()
{
    Hearthforge::GameCanvas::Instance->Blink(Texts::Get("TRAVEL_YourCar", "YOUR CAR"));
}

void CarVisit::Go(const SceneObject& place, const SceneObject* lookAt)
{
    Blink();
    constexpr float ToTalk = 2; // m
    using Hearthforge::HeroPlayerScript;
    const std::optional<Vec3> beside =
        lookAt ? HeroPlayerScript::RoomAt(lookAt->Position() + lookAt->Forward() * ToTalk) : std::nullopt;
    if (beside) // or he would look for that car among all the others
        HeroPlayerScript::Instance->StandAt(*beside, Space::YawTowards(lookAt->Position() - *beside));
    else
        HeroPlayerScript::Instance->StandAt(place);
    if (lookAt)
        Hearthforge::CameraScript::Instance->LookAt(lookAt->Position());
}

void CarVisit::GoToOwn(const SceneObject& car)
{
    Blink();
    Hearthforge::HeroPlayerScript::Instance->StandBeside(car, Space::YawTowards(car.Forward()));
    Hearthforge::CameraScript::Instance->LookAt(car.Position());
}
