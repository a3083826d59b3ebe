/*
 * A table gives each kind of thing its key in the record, the place where its car stands and the
 * way to try a colour on; the methods find their row by PickerTypeSelect. A turn of the wheel
 * paints the car and raises colorModified, and a free kind is saved at once, while the others wait
 * for a save. ShowSaved goes the other way, from the record to the wheel.
 */
#include "services/ColorpickerEvents.h"

#include "engine/core/Members.h"
#include "engine/render/Material.h"
#include "engine/ui/ColorWheel.h"
#include "services/CarPaintTrigger.h"
#include "services/GarageSpot.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"

KIND(Hearthforge::ColorpickerEvents, Hearthforge::FreeChoice)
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

// The rows stand in the order of PickerType, whose value is the index, so a new kind needs its row
// at the same position in both.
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
     [](CarCustomization& car, const Color& color) { return car.PaintStickers(color); }},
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
    // The row's alpha replaces the wheel's, so windows are painted and saved at 0.6 whatever the
    // wheel says.
    color.a = kind.alpha;
    return color;
}

void ColorpickerEvents::ShowSaved()
{
    const Painted& kind = kinds[size_t(PickerTypeSelect)];
    colorModified = false;
    const CarCustomization* car = CarOf(kind);
    if (car && picker)
        picker->SetSilently(OwnedCar(car->CarPrefId).Get(kind.key, picker->Chosen()));
}

bool ColorpickerEvents::TryOn() const
{
    const Painted& kind = kinds[size_t(PickerTypeSelect)];
    CarCustomization* car = CarOf(kind);
    return car && picker && kind.TryOn(*car, Chosen(kind, *picker));
}

void ColorpickerEvents::OnWheelTurned()
{
    if (!TryOn())
        return;
    // Must precede SaveColor, which does nothing unless the flag is up and then lowers it. For a
    // free kind IsNew is thus false again when onColorChanged is raised.
    colorModified = true;
    if (kinds[size_t(PickerTypeSelect)].isFree)
        SaveColor();
    onColorChanged.Raise();
}

FreeChoice::Save ColorpickerEvents::WhatIsChosen() const
{
    const Painted& kind = kinds[size_t(PickerTypeSelect)];
    // Needs a picker. The colour is copied now, so a save that runs later isn't changed by further
    // turns of the wheel.
    return
        [&key = kind.key, color = Chosen(kind, *picker)](OwnedCar& record, bool) { record.Set(key, color); };
}

void ColorpickerEvents::SaveColor()
{
    const CarCustomization* car = CarOf(kinds[size_t(PickerTypeSelect)]);
    // The car is tested first: without one the flag stays up, and the choice still counts as new.
    if (!car || !std::exchange(colorModified, false))
        return;
    OwnedCar record(car->CarPrefId);
    WhatIsChosen()(record, false);
}

}
