#include "services/tuning/PartKind.h"

#include "engine/ui/Sprites.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <stdexcept>

namespace Hearthforge {

using Car = CarCustomization;

template <auto list>
static std::vector<PartKind::Part> PartsIn(const Car& car)
{
    std::vector<PartKind::Part> parts;
    for (const auto& part : car.*list)
        parts.push_back({part.Name, part.Price});
    return parts;
}

static SpritePtr Numbered(const char* start, int32_t number)
{
    return Sprites::Named(fmt::format("{}{}", start, number));
}

template <BodyPart part>
static bool Fit(Car& car, int32_t number)
{
    return car.AddBodyPartMulti(part, number);
}

static const std::array<PartKind, 11> kinds{{
    {
        .category = "tuning",
        .item = "hood",
        .done = "Succesfully applied new Hood!",
        .view = "Front",
        .Parts = PartsIn<&Car::hoodsCollection>,
        .Picture = [](const Car&, int32_t part) { return Numbered("TuningParts/HoodsImgs/hood", part); },
        .TryOn = Fit<BodyPart::Hood>,
        .fitted = &CarKeys::Hood,
        .bought = &CarKeys::BoughtHoods,
    },
    {
        .category = "tuning",
        .item = "front_lip",
        .done = "Succesfully applied new Front Splitter!",
        .view = "Nose",
        .Parts = PartsIn<&Car::frontLipsCollection>,
        .Picture = [](const Car&, int32_t part) { return Numbered("TuningParts/FrontLipsImgs/lip", part); },
        .TryOn = Fit<BodyPart::FrontLip>,
        .fitted = &CarKeys::FrontLip,
        .bought = &CarKeys::BoughtFrontLips,
    },
    {
        .category = "tuning",
        .item = "rooftop",
        .done = "Succesfully applied new RoofTop!",
        .view = "Side",
        .Parts = PartsIn<&Car::roofTopsCollection>,
        .Picture = [](const Car&, int32_t part) { return Numbered("TuningParts/RoofTopImgs/rooftop", part); },
        .TryOn = Fit<BodyPart::RoofTop>,
        .fitted = &CarKeys::RoofTop,
        .bought = &CarKeys::BoughtRoofTops,
    },
    {
        .category = "tuning",
        .item = "side_skirt",
        .done = "Succesfully applied new Side Skirts!",
        .view = "Side",
        .Parts = PartsIn<&Car::sideSkirtsCollection>,
        .Picture = [](const Car&,
                      int32_t part) { return Numbered("TuningParts/SideSkirtsImgs/sideskirt", part); },
        .TryOn = Fit<BodyPart::SideSkirts>,
        .fitted = &CarKeys::SideSkirts,
        .bought = &CarKeys::BoughtSideSkirts,
    },
    {
        .category = "tuning",
        .item = "towing_hook",
        .done = "Succesfully applied new Towing Hook!",
        .view = "Nose",
        .Parts = PartsIn<&Car::towingHooksCollection>,
        .Picture = [](const Car&,
                      int32_t part) { return Numbered("TuningParts/TowingHooksImgs/towinghook", part); },
        .TryOn = Fit<BodyPart::TowingHook>,
        .fitted = &CarKeys::TowingHook,
        .bought = &CarKeys::BoughtTowingHooks,
        .isReported = false,
    },
    {
        .category = "tuning",
        .item = "spoiler",
        .done = "Succesfully applied new Spoiler!",
        .view = "Rear",
        .Parts = PartsIn<&Car::spoilerCollection>,
        .Picture = [](const Car& car,
                      int32_t part) { return car.spoilerCollection[size_t(part)].SpoilerImage; },
        .TryOn =
            [](Car& car, int32_t part) {
                car.AddSpoilersMulti(PartKind::None);
                car.AddSpoilersMulti(part);
                return size_t(part) < car.Spoilers.size();
            },
        .fitted = &CarKeys::Spoiler,
        .bought = &CarKeys::BoughtSpoilers,
    },
    {
        .category = "tuning",
        .item = "wheels",
        .done = "Succesfully applied new car Wheels!",
        .view = "Wheel",
        .Parts = PartsIn<&Car::wheelsCollection>,
        .Picture =
            [](const Car& car, int32_t part) {
                return Numbered("CarTyres/", car.wheelsCollection[size_t(part)].WheelId);
            },
        .TryOn =
            [](Car& car, int32_t part) {
                car.ChangeWheelsMulti(part);
                return car.ChangeWheelColors();
            },
        .fitted = &CarKeys::Wheels,
        .bought = &CarKeys::BoughtWheels,
        .standard = 0,
        .canBeNone = false,
    },
    {
        .category = "cosmetic",
        .item = "sticker",
        .done = "Succesfully applied new Car Sticker!",
        .view = "Side",
        .Parts = PartsIn<&Car::stickersCollection>,
        .Picture = [](const Car&, int32_t part) { return Numbered("CarStickers/sticker", part); },
        .TryOn =
            [](Car& car, int32_t part) {
                const auto [r, g, b, a] = OwnedCar(car.CarPrefId).Get(CarKeys::StickerColor);
                car.ChangeStickersColorMulti(part, r, g, b, a);
                return !car.Stickers.empty();
            },
        .fitted = &CarKeys::Sticker,
        .bought = &CarKeys::BoughtStickers,
        .standard = PartKind::None,
        .ChoicePrice = [](const Car& car) { return car.StickerPaintPrice; },
    },
    {
        .category = "tuning",
        .item = "neon",
        .done = "Succesfully applied new Neon Lights!",
        .view = "Side",
        .fitted = &CarKeys::Neon,
        .ChoicePrice = [](const Car&) { return GlobalFunctions::neonPrice(); },
    },
    {
        .category = "cosmetic",
        .item = "window_tint",
        .done = "Succesfully purchased new windows color!",
        .view = "Side",
        .ChoicePrice = [](const Car& car) { return car.WindowsPaintPrice; },
        .lengthensWait = false,
        .isToldAfterAdvert = false,
    },
    {
        .category = "tuning",
        .item = "suspension",
        .done = "Succesfully applied new Car Suspension!",
        .view = "Wheel",
        .ChoicePrice = [](const Car& car) { return car.SuspensionTuningPrice; },
    },
}};

std::span<const PartKind> PartKind::All()
{
    return kinds;
}

const PartKind& PartKind::Of(std::string_view item)
{
    const auto kind = std::ranges::find(kinds, item, &PartKind::item);
    if (kind == kinds.end())
        throw std::invalid_argument(fmt::format("The tuning garage doesn't sell \"{}\"", item));
    return *kind;
}

}
