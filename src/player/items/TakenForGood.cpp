#include "player/items/TakenForGood.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"

KIND(Hearthforge::TakenForGood, Component)
{
    FIELD(mark);
    OPERATION(Keep);
}

namespace Hearthforge {

void TakenForGood::Keep()
{
    Prefs::SetInt(mark, 1);
    Prefs::Save();
}

bool TakenForGood::IsTaken() const
{
    return Prefs::Has(mark);
}

void TakenForGood::OnStarted()
{
    if (IsTaken())
        Object().SetActive(false);
}

}
