// The bay of the paint shop. Its owner chooses the paint on a page that looks at the car; when he has closed
// it, the painter begins with what was paid.
#pragma once

#include "services/ServiceBay.h"

namespace Hearthforge {

class CarPaintTrigger final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<CarPaintTrigger> instance;

    Ref<SceneObject> CarGarageSpot;
    Ref<SceneObject> CarExitSpot;
    Ref<SceneObject> CharacterExitSpot; // from where one sees the painter at work
    Ref<SceneObject> PaintCamera;
    Ref<SceneObject> PaintTuningPopup; // the page on which paint is chosen
    Ref<SceneObject> CarPainter;
    Ref<SceneObject> SmokeSteam; // hangs round the car while it is painted

    void StartPainting();        // takes the car in and opens the page
    void ExitCarFromPaintShop(); // closes it

    Plan GetPlan() const override
    {
        return {.car = CarGarageSpot,
                .owner = CharacterExitSpot,
                .truck = CarExitSpot,
                .worker = CarPainter,
                .watch = CharacterExitSpot,
                .besideTruckPlace = {5.5f, 0, 0}};
    }
    SceneObject* PaidAt(std::string_view deed) const override;

protected:
    void OnCreated() override;
    bool IsOpen() const override { return true; }
    void OnCarCame(CarInfoRandomizer& car) override;

private:
    void ShowPage(bool isShown);
};

}
