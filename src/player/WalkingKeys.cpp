#include "player/WalkingKeys.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "player/FirstPersonController.h"
#include "state/AdvancedGameManager.h"

KIND(Hearthforge::WalkingKeys, Component)
{
    FIELD(list);
    FIELD(enough);
}

namespace Hearthforge {

static constexpr const char* KnownKey = "WalkingKeysKnown";
static constexpr float LongestStride = 1; // metres in a frame; whoever goes further was put there

void WalkingKeys::OnFrame()
{
    const FirstPersonController* player = FirstPersonController::Instance.Get();
    const bool isShown = player && player->IsActiveAndEnabled() && !AdvancedGameManager::IsTouchPlay() &&
                         !Prefs::Has(KnownKey);
    list->SetActive(isShown);
    if (!isShown)
        return;
    const Vec3 place = player->Object().Position();
    if (const float stride = glm::distance(place, last); stride < LongestStride)
        walked += stride;
    last = place;
    if (walked >= enough)
        Prefs::SetInt(KnownKey, 1);
}

}
