// A car seen from above, with red where it is dented.
#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <vector>

class DamageMarkers final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> CapotaDamage, GeamFataDamage, PlafonDamage, GeamSpateDamage, PortbagajDamage;
    Ref<SceneObject> FrontBumperDamage, RearBumperDamage;
    Ref<SceneObject> FrontStalpsus, FrontStalpjos, RearStalpsus, RearStalpJos;
    Ref<SceneObject> Frontusasus, FrontusaJos, RearUsaSus, RearUsaJos;
    std::vector<Ref<SceneObject>> AllDamages;

    void ShowDamage(int32_t damage); // 0 to 10
    void HideAllDamages();
};
