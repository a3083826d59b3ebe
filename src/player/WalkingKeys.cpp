#include "player/WalkingKeys.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "hud/HudPart.h"
#include "meta/HiddenUntilFirstSale.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "state/AdvancedGameManager.h"

KIND(Hearthforge::WalkingKeys, Component)
{
    FIELD(list);
    FIELD(tools);
    FIELD(enough);
}

namespace Hearthforge {

static constexpr const char* KnownKey = "WalkingKeysKnown";
static constexpr const char* ToolsKnownKey = "ToolsKeyKnown";
static constexpr float LongestStride = 1; // metres in a frame; whoever goes further was put there

void WalkingKeys::OnFrame()
{
    const FirstPersonController* player = FirstPersonController::Instance.Get();
    const bool isOnFoot = player && player->IsActiveAndEnabled() && !AdvancedGameManager::IsTouchPlay() &&
                          !FootControls::IsScreenTaken();
    ShowTools(isOnFoot);
    const bool isShown = isOnFoot && !Prefs::Has(KnownKey);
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

void WalkingKeys::ShowTools(bool isOnFoot) const
{
    if (AdvancedGameManager::Instance &&
        AdvancedGameManager::Instance->CurrentMode == AdvancedGameManager::Mode::InMechanicSelecting &&
        !Prefs::Has(ToolsKnownKey))
        Prefs::SetInt(ToolsKnownKey, 1);
    HudPart::Show(tools, isOnFoot && Prefs::Has(KnownKey) && HiddenUntilFirstSale::Unlocked() &&
                             !Prefs::Has(ToolsKnownKey));
}

}
