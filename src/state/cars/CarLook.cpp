// Paint, glass, prints, stickers, wheels, plate and neon of an owned car, from its record.
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarPlate.h"
#include "state/cars/OwnedCar.h"

#include <fmt/format.h>

#include <algorithm>

static const PropertyId BaseColor("_BaseColor"), BaseMap("_BaseMap"), BumpMap("_BumpMap"),
    BumpScale("_BumpScale"), Smoothness("_Smoothness"), Metallic("_Metallic");
static const KeywordSet NormalMap = Keyword("_NORMALMAP");

static constexpr int32_t None = -1;
static constexpr int32_t Worst = 10;     // of dirt and rust
static constexpr int32_t DirtyPaint = 8; // above it the paint keeps what it wears
static constexpr Color Clear{0, 0, 0, 0};

MEMBERS(Hearthforge::CarCustomization)
{
    OPERATION(RefreshCar);
    OPERATION(ChangeCarColorMulti);
    OPERATION(ChangeWindowsColorMulti);
    OPERATION(ChangePrintsColorMulti);
    OPERATION(ChangeStickersColorMulti);
    OPERATION(ChangeWheelsMulti);
    OPERATION(ChangeWheelColorsMulti);
    OPERATION(ShowHideAvatar);
    OPERATION(JumpingAvatar);
    OPERATION(MovingAvatar);
}

namespace Hearthforge {

// Gives null when the object, its renderer or the slot is missing, so each caller tests the result
// before it paints.
static Material* OwnMaterial(const Ref<SceneObject>& object, int32_t slot)
{
    MeshRenderer* renderer = object ? object->Get<MeshRenderer>().Get() : nullptr;
    const bool hasSlot = renderer && slot >= 0 && size_t(slot) < renderer->materials.Count();
    return hasSlot ? renderer->materials.Own(size_t(slot)).get() : nullptr;
}

Material* CarCustomization::BodyPaint() const
{
    return OwnMaterial(CarBodyColor, CarBodyTextureNbr);
}

static std::shared_ptr<Texture> Print(int32_t number)
{
    return Content::Load<Texture>(fmt::format("CarPrints/print{}", number));
}

void CarCustomization::RefreshCar()
{
    using Car = CarCustomization;
    // Wheels come before wheel colours because FitWheels replaces the material in slot 0, which is
    // the one PaintWheels colours.
    static constexpr bool (Car::*Steps[])() = {
        &Car::ChangeCarColor, &Car::ChangeWindowsColor, &Car::ChangePrintsColor,   &Car::ChangeStickersColor,
        &Car::ChangeWheels,   &Car::ChangeWheelColors,  &Car::AddEnginePower,      &Car::AddSuspension,
        &Car::AddSpoilers,    &Car::AddBodyParts,       &Car::ChangePlateMaterial, &Car::AddNeons,
    };
    if (isTowingCar)
        return;
    for (const auto step : Steps) // a damaged save may name what nobody makes; the rest is still his
        (this->*step)();
}

// A value that the record lacks leaves the material as it is. False means only that there is no
// body material to paint.
bool CarCustomization::ChangeCarColor()
{
    Material* paint = BodyPaint();
    if (!paint)
        return false;
    const OwnedCar car(CarPrefId);
    if (car.Has(CarKeys::BodyColor))
        paint->SetColor(BaseColor, car.Get(CarKeys::BodyColor));
    if (car.Has(CarKeys::Shine))
        paint->SetFloat(Smoothness, car.Get(CarKeys::Shine));
    if (car.Has(CarKeys::Metallic))
        paint->SetFloat(Metallic, car.Get(CarKeys::Metallic));
    return true;
}

bool CarCustomization::ChangeWindowsColor()
{
    const OwnedCar car(CarPrefId);
    // With no tint in the record there is work only if ChangeWindowsColorMulti has tried one on;
    // ownGlass then holds the colour to go back to. A car without a glass object counts as done,
    // not failed.
    if (!CarWindowsColor || (!car.Has(CarKeys::WindowsColor) && !ownGlass))
        return true;
    Material* glass = OwnMaterial(CarWindowsColor, CarWindowsTextureNbr);
    if (glass)
        glass->SetColor(BaseColor, car.Get(CarKeys::WindowsColor, ownGlass.value_or(Color())));
    return glass != nullptr;
}

bool CarCustomization::ChangePrintsColor()
{
    Material* paint = BodyPaint();
    if (!paint)
        return false;
    const OwnedCar car(CarPrefId);
    const CarInfoRandomizer* info = Get<CarInfoRandomizer>();
    const int32_t dirt = info ? info->dirty : 0;
    const int32_t print = car.Get(CarKeys::Print, None);
    // A print goes on whatever the dirt. Without one, a car with dirt 9 keeps its present texture
    // until CleanPaid is in the record, while one with dirt 8 gets InitialTexture at once.
    if (print > None)
        paint->SetTexture(BaseMap, Print(print));
    else if (car.Has(CarKeys::CleanPaid) || dirt <= DirtyPaint)
        paint->SetTexture(BaseMap, InitialTexture);
    ChangeRust(*paint);
    return true;
}

void CarCustomization::ChangeRust(Material& paint) const
{
    static constexpr const char* Blisters = "assets/textures/CarTierIco/DirtCar_normal.png";
    const OwnedCar car(CarPrefId);
    const CarInfoRandomizer* info = Get<CarInfoRandomizer>();
    // One source that says 10 is enough, a 9 in both isn't rust, and fullycarPaintAndRustFree
    // overrules them. A car bought at 10 gets the blisters, one freed of rust with the service
    // paid gets no map and strength 0, and one with 6 in both that never had the service is left
    // alone.
    const bool isWorn =
        car.Get(CarKeys::PaintAndRustWhenBought) == Worst || (info && info->paintAndRust == Worst);
    const bool isRusty = isWorn && !(info && info->fullycarPaintAndRustFree);
    if (!isRusty && !car.Has(CarKeys::PaintAndRustPaid))
        return;
    paint.SetKeyword(NormalMap, true);
    paint.SetTexture(BumpMap, isRusty ? Texture::Load(Blisters, {.content = TextureContent::Data}) : nullptr);
    paint.SetFloat(BumpScale, isRusty ? 1 : 0);
}

bool CarCustomization::ChangeStickersColor()
{
    const OwnedCar car(CarPrefId);
    ShowSticker(car.Get(CarKeys::Sticker, None), car.Get(CarKeys::StickerColor));
    return true;
}

void CarCustomization::ShowSticker(int32_t sticker, const Color& color)
{
    // A negative number, or a sprite that comes back null, leaves the slots empty and transparent.
    // canStickerBePainted follows the sprite, so that PaintStickers can't give an empty slot a
    // visible colour.
    const SpritePtr sprite =
        sticker < 0 ? nullptr : Sprites::Named(fmt::format("CarStickers/sticker{}", sticker));
    for (const Ref<SceneObject>& slot : Stickers) {
        slot->Get<Picture>()->SetSprite(sprite);
        slot->Get<Picture>()->SetColor(sprite ? color : Clear);
    }
    canStickerBePainted = sprite != nullptr;
}

bool CarCustomization::ChangeWheels()
{
    OwnedCar car(CarPrefId);
    // FitWheels passes over -1, so a record that says none is first changed to set 0, and saved at
    // once.
    if (car.Get(CarKeys::Wheels) == None) {
        car.Set(CarKeys::Wheels, 0);
        Prefs::Save();
    }
    FitWheels(car.Get(CarKeys::Wheels));
    return true;
}

void CarCustomization::FitWheels(int32_t wheels)
{
    // The number is a position in the list, not a WheelId: with five sets, 4 is the last and 5
    // leaves the present wheels on.
    if (wheels < 0 || size_t(wheels) >= wheelsCollection.size())
        return;
    const WheelsCollection& chosen = wheelsCollection[size_t(wheels)];
    for (const Ref<SceneObject>& wheel : Wheels) {
        MeshRenderer& renderer = *wheel->FindChild("wheel")->Get<MeshRenderer>();
        renderer.mesh = chosen.WheelMesh;
        renderer.materials.Set(0, chosen.MaterialReplace1);
        renderer.materials.Set(1, chosen.MaterialReplace2);
    }
}

bool CarCustomization::ChangeWheelColors()
{
    const OwnedCar car(CarPrefId);
    // Without a saved colour the rims keep the material that they have.
    if (car.Has(CarKeys::WheelsColor))
        PaintWheels(car.Get(CarKeys::WheelsColor));
    return true;
}

void CarCustomization::PaintWheels(const Color& color)
{
    for (const Ref<SceneObject>& wheel : Wheels)
        if (Material* rim = OwnMaterial(wheel->FindChild("wheel"), 0))
            rim->SetColor(BaseColor, color);
}

bool CarCustomization::ChangePlateMaterial()
{
    // Names are written first, since they don't depend on a plate style having been chosen.
    const std::vector<CarPlate*> plates = Object().GetAllBelow<CarPlate>(true);
    for (CarPlate* plate : plates)
        plate->ChangePlateName();
    // No chosen style, or a car that the save doesn't know, is no failure: the plates keep their
    // boards.
    if (!CarPlate::Style.Exists() || !OwnedCar(CarPrefId).Exists())
        return true;
    const int32_t style = std::max(CarPlate::Style.Get(), 0);
    const auto texture = Content::Load<Texture>(fmt::format("TuningParts/Plates/plate{}", style));
    if (!PlateMaterial || !texture)
        return false;
    // All the car's plates share this material, so the texture is set once.
    PlateMaterial->SetTexture(BaseMap, texture);
    for (const CarPlate* plate : plates)
        plate->Board->materials.Set(0, PlateMaterial);
    return true;
}

bool CarCustomization::AddNeons()
{
    const OwnedCar car(CarPrefId);
    // Both number and colour must be there. The number only tells that neon is fitted; the look
    // comes from the colour.
    if (car.Get(CarKeys::Neon, None) == None || !car.Has(CarKeys::NeonColor)) {
        RemoveNeons();
        return true;
    }
    Log::Info("Neon Eklendi");
    LightNeons(car.Get(CarKeys::NeonColor));
    return true;
}

bool CarCustomization::LightNeons(const Color& color)
{
    bool hasAny = false;
    if (NeonsPrefab)
        NeonsPrefab->ForEachChild([&](SceneObject& child) {
            // Children without a line are left as they are. The result tells whether anything was
            // lit, so it is false without NeonsPrefab too.
            if (LineRenderer* line = child.Get<LineRenderer>()) {
                line->color = color;
                child.SetActive(true);
                hasAny = true;
            }
        });
    return hasAny;
}

// The children are switched off, not destroyed, so that LightNeons can light them again.
void CarCustomization::RemoveNeons()
{
    if (NeonsPrefab)
        NeonsPrefab->ForEachChild([](SceneObject& child) { child.SetActive(false); });
}

// --- values that aren't kept -------------------------------------------------------------------------------

void CarCustomization::ChangeCarColorMulti(float r, float g, float b)
{
    // Goes to the material alone; a colour in the record comes back with the next ChangeCarColor.
    if (Material* paint = BodyPaint())
        paint->SetColor(BaseColor, {r, g, b, 1});
}

void CarCustomization::ChangeWindowsColorMulti(float r, float g, float b, float a)
{
    Material* glass = OwnMaterial(CarWindowsColor, CarWindowsTextureNbr);
    if (!glass)
        return;
    // Only the first try stores the colour. If grey glass is shown red and then blue, ownGlass
    // stays grey; storing each time would leave red as the colour to go back to.
    if (!ownGlass)
        ownGlass = glass->GetColor(BaseColor);
    glass->SetColor(BaseColor, {r, g, b, a});
}

void CarCustomization::ChangePrintsColorMulti(int32_t print)
{
    if (Material* paint = OwnMaterial(CarBodyColor, 0))
        paint->SetTexture(BaseMap, print < 0 ? nullptr : Print(print));
}

void CarCustomization::ChangeStickersColorMulti(int32_t sticker, float r, float g, float b, float a)
{
    ShowSticker(sticker, {r, g, b, a});
}

bool CarCustomization::PaintStickers(const Color& color)
{
    // The flag is from the last ShowSticker; false tells the caller that nothing was painted.
    if (canStickerBePainted)
        for (const Ref<SceneObject>& slot : Stickers)
            slot->Get<Picture>()->SetColor(color);
    return canStickerBePainted;
}

void CarCustomization::ChangeWheelsMulti(int32_t wheels)
{
    // The new wheels come in the set's own materials, so a rim colour has to be sent after this
    // call.
    FitWheels(wheels);
}

void CarCustomization::ChangeWheelColorsMulti(float r, float g, float b, float a)
{
    PaintWheels({r, g, b, a});
}

}
