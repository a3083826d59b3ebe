#include "town/TowingScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::TowingScript, Component)
{
    FIELD(TowingCar);
    FIELD(towPoint);
}

namespace Hearthforge {

Ref<TowingScript> TowingScript::instance;

void TowingScript::StartTowing() {}

void TowingScript::DetachCar() {}

void TowingScript::DetachIfTowing(const SceneObject& /*car*/) {}

}
