#include "meta/TutorialV2.h"

#include "engine/prefs/Prefs.h"
#include "state/EconomyService.h"

int32_t TutorialV2::Step()
{
    return EconomyService::IsV2() ? Prefs::GetInt("v2_tut_step", Done) : Done;
}
