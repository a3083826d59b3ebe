#include "services/GarageOccupiedSpot.h"

#include "engine/core/Members.h"

KIND(Hearthforge::GarageOccupiedSpot, Component) {}
