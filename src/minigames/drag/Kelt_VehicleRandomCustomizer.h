// Gives `customizer` a look by chance, part by part, which isn't kept.
#pragma once

#include "engine/core/Ref.h"

namespace Hearthforge {
class CarCustomization;
}

namespace Kelt_VehicleRandomCustomizer {

extern Ref<Hearthforge::CarCustomization> customizer;

void RandomizePaint();
void RandomizeWheels();
void RandomizeSpoiler();
void RandomizeSiren(); // no car has any, so it gives none
void RandomizeNeon();
void RandomizeDecals();
void RandomizeUpgrades();
void RandomizeCustomizationData(); // how far its wheels lean

}
