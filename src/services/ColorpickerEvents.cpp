#include "services/ColorpickerEvents.h"

#include "engine/core/Members.h"
#include "engine/render/Material.h"
#include "engine/ui/ColorWheel.h"
#include "services/CarPaintTrigger.h"
#include "services/GarageSpot.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"

KIND(Hearthforge::ColorpickerEvents, Component)
{
    FIELD(PickerTypeSelect);
    FIELD(picker);
    FIELD(onColorChanged);
    OPERATION(OnWheelTurned);
}

namespace Hearthforge {

namespace {

struct Painted {
    CarKeys::Tint& key;
    SceneObject* (*Car)();
    bool (*TryOn)(CarCustomization& car, const Color& color); // false: it has none of them
    bool isFree = false;                                      // and kept at once
    float alpha = 1;
};

const Painted kinds[] = {
    {CarKeys::BodyColor, CarAt<CarPaintTrigger>,
     [](CarCustomization& car, const Color& color) {
         car.ChangeCarColorMulti(color.r, color.g, color.b);
         return true;
     }},
    {CarKeys::WheelsColor, CarAt<GarageSpot>,
     [](CarCustomization& car, const Color& color) {
         car.ChangeWheelColorsMulti(color.r, color.g, color.b, color.a);
         return true;
     },
     true},
    {CarKeys::WindowsColor, CarAt<GarageSpot>,
     [](CarCustomization& car, const Color& color) {
         car.ChangeWindowsColorMulti(color.r, color.g, color.b, color.a);
         return true;
     },
     false, 0.6f},
    {CarKeys::StickerColor, CarAt<GarageSpot>,
     [](CarCustomization& car, const Color& color) {
         const int32_t sticker = OwnedCar(car.CarPrefId).Get(CarKeys::Sticker, -1);
         if (sticker >= 0 && car.canStickerBePainted)
             car.ChangeStickersColorMulti(sticker, color.r, color.g, color.b, color.a);
         return sticker >= 0 && car.canStickerBePainted;
     }},
    {CarKeys::NeonColor, CarAt<GarageSpot>,
     [](CarCustomization& car, const Color& color) { return car.LightNeons(color); }},
};

}

static CarCustomization* CarOf(const Painted& kind)
{
    const SceneObject* car = kind.Car();
    return car ? car->Get<CarCustomization>().Get() : nullptr;
}

static Color Chosen(const Painted& kind, const ColorWheel& wheel)
{
    Color color = wheel.Chosen();
    color.a = kind.alpha;
    return color;
}

void ColorpickerEvents::OnEnabled()
{
    const Painted& kind = kinds[size_t(PickerTypeSelect)];
    colorModified = false;
    const CarCustomization* car = CarOf(kind);
    if (car && picker)
        picker->SetSilently(OwnedCar(car->CarPrefId).Get(kind.key, picker->Chosen()));
}

void ColorpickerEvents::OnWheelTurned()
{
    const Painted& kind = kinds[size_t(PickerTypeSelect)];
    CarCustomization* car = CarOf(kind);
    if (!car || !picker || !kind.TryOn(*car, Chosen(kind, *picker)))
        return;
    colorModified = true;
    if (kind.isFree)
        SaveColor();
    onColorChanged.Raise();
}

void ColorpickerEvents::SaveColor()
{
    const Painted& kind = kinds[size_t(PickerTypeSelect)];
    const CarCustomization* car = CarOf(kind);
    if (!car || !std::exchange(colorModified, false))
        return;
    OwnedCar(car->CarPrefId).Set(kind.key, Chosen(kind, *picker));
}

}
