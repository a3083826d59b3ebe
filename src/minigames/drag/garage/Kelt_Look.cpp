#include "minigames/drag/garage/Kelt_Look.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "minigames/drag/garage/Kelt_CartItem.h"
#include "state/cars/CarCustomization.h"

#include <fmt/format.h>

using Hearthforge::CarCustomization;

KIND(Kelt_Look, Component) {}

static std::string KeyOf(CartItemType kind)
{
    return fmt::format("Kelt_Look_{}", NameOf(kind));
}

void Kelt_Look::Keep(const Kelt_CartItem& item)
{
    if (!item.look.empty())
        Prefs::SetText(KeyOf(item.itemType), item.look);
}

template <class Value>
static void Apply(CartItemType kind, const std::function<void(const Value&)>& putOn)
{
    Value value{};
    if (ValueFromText(value, Prefs::GetText(KeyOf(kind))))
        putOn(value);
}

void Kelt_Look::PutOn() const
{
    CarCustomization& car = *Get<CarCustomization>();
    Apply<Color>(CartItemType::Paint, [&](const Color& to) { car.ChangeCarColorMulti(to.r, to.g, to.b); });
    Apply<int32_t>(CartItemType::Wheel, [&](int32_t number) { car.ChangeWheelsMulti(number); });
    Apply<int32_t>(CartItemType::Spoiler, [&](int32_t number) {
        car.AddSpoilersMulti(-1);
        car.AddSpoilersMulti(number);
    });
    Apply<int32_t>(CartItemType::Decal,
                   [&](int32_t number) { car.ChangeStickersColorMulti(number, 1, 1, 1, 1); });
    Apply<Color>(CartItemType::Neon, [&](const Color& light) { car.LightNeons(light); });
}
