#include "trading/DamageMarkers.h"

#include "engine/core/Members.h"
#include "hud/HudPart.h"

#include <algorithm>
#include <string_view>

KIND(DamageMarkers, Component)
{
    FIELD(CapotaDamage);
    FIELD(GeamFataDamage);
    FIELD(PlafonDamage);
    FIELD(GeamSpateDamage);
    FIELD(PortbagajDamage);
    FIELD(FrontBumperDamage);
    FIELD(RearBumperDamage);
    FIELD(FrontStalpsus);
    FIELD(FrontStalpjos);
    FIELD(RearStalpsus);
    FIELD(RearStalpJos);
    FIELD(Frontusasus);
    FIELD(FrontusaJos);
    FIELD(RearUsaSus);
    FIELD(RearUsaJos);
    FIELD(AllDamages);
}

// Which markers a car shows for each step of its damage, from 0 to 10.
static constexpr struct {
    Ref<SceneObject> DamageMarkers::*marker;
    std::string_view steps;
} Shown[] = {
    {&DamageMarkers::FrontBumperDamage, ".x....xxxxx"}, {&DamageMarkers::CapotaDamage, "..xxxxxxxxx"},
    {&DamageMarkers::RearBumperDamage, "..xxxxxxxxx"},  {&DamageMarkers::GeamSpateDamage, "...xxxxxxxx"},
    {&DamageMarkers::RearUsaJos, "...xxx.xxxx"},        {&DamageMarkers::GeamFataDamage, "....xxxxxxx"},
    {&DamageMarkers::RearUsaSus, "....xx.xxxx"},        {&DamageMarkers::PortbagajDamage, ".....xxxxxx"},
    {&DamageMarkers::Frontusasus, ".....x.xxxx"},       {&DamageMarkers::PlafonDamage, "......xxxxx"},
    {&DamageMarkers::RearStalpJos, "......xxxxx"},      {&DamageMarkers::RearStalpsus, "......xxxxx"},
    {&DamageMarkers::FrontStalpsus, "......xxxxx"},     {&DamageMarkers::FrontStalpjos, ".......xxxx"},
    {&DamageMarkers::FrontusaJos, ".......xxxx"},
};

void DamageMarkers::HideAllDamages()
{
    for (const Ref<SceneObject>& marker : AllDamages)
        HudPart::Show(marker, false);
}

void DamageMarkers::ShowDamage(int32_t damage)
{
    HideAllDamages();
    const size_t step = size_t(std::max(damage, 0));
    for (const auto& [marker, steps] : Shown)
        if (step < steps.size() && steps[step] == 'x')
            HudPart::Show(this->*marker, true);
}
