#include "meta/FirstUseHint.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "meta/HintOutline.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(FirstUseHint, Component) {}

using Hearthforge::HeroPlayerScript;
using Hearthforge::ItemType;

// Where the save remembers it; none for what nobody needs a hint for.
static const char* KeyOf(ItemType type)
{
    return type == ItemType::Bed        ? "FirstUse_Bed"
           : type == ItemType::Car      ? "FirstUse_Car"
           : type == ItemType::Computer ? "FirstUse_Computer"
                                        : nullptr;
}

bool FirstUseHint::IsHinted(ItemType type)
{
    return KeyOf(type);
}

bool FirstUseHint::IsUsed(ItemType type)
{
    return Prefs::Has(KeyOf(type));
}

void FirstUseHint::Attach(Hearthforge::ItemScript& item)
{
    if (!EconomyService::IsV2() && IsHinted(item.itemType) && !IsUsed(item.itemType))
        item.Object().GetOrAdd<FirstUseHint>();
}

void FirstUseHint::MarkUsed(ItemType type)
{
    if (IsHinted(type) && !IsUsed(type))
        Prefs::SetInt(KeyOf(type), 1);
}

// Only his own cars, and not from the other end of the town.
bool FirstUseHint::IsMeant() const
{
    constexpr float CarHintDistance = 25;
    const Hearthforge::CarInfoRandomizer* car = Get<Hearthforge::CarInfoRandomizer>();
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    return !car || (car->isPurchased && hero &&
                    glm::distance(hero->Object().Position(), Object().Position()) < CarHintDistance);
}

void FirstUseHint::OnFrame()
{
    if (aimed)
        return;
    if (IsUsed(Get<Hearthforge::ItemScript>()->itemType))
        Destroy();
    else if (IsMeant())
        HintOutline::Pulse(Object());
    else
        HintOutline::ShowAim(Object(), false);
}

void FirstUseHint::SetAimed(bool value)
{
    aimed = value;
    if (aimed)
        HintOutline::ShowAim(Object(), true);
}

void FirstUseHint::OnDestroyed()
{
    HintOutline::ShowAim(Object(), aimed);
}
