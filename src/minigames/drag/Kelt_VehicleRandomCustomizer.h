// Gives a car a look by chance, which isn't kept: two cars of a model are told apart in a race.
#pragma once

namespace Hearthforge {
class CarCustomization;
}

namespace Kelt_VehicleRandomCustomizer {

void RandomizeVehicle(Hearthforge::CarCustomization& customizer);

}
