#include "services/tuning/TuningMenu.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "services/AnimationStateController.h"
#include "services/FreeLookCarCamera.h"
#include "services/GarageSpot.h"

#include <fmt/format.h>

KIND(Hearthforge::TuningMenu, Component)
{
    FIELD(menu);
    FIELD(wait);
    FIELD(waitText);
    OPERATION(Open);
    OPERATION(ShowMenu);
}

namespace Hearthforge {

void TuningMenu::LookFrom(const std::string& view, float aside)
{
    const Ref<SceneObject> cameras = GameCanvas::Instance->GarageCameras;
    cameras->Get<AnimationStateController>()->SetAnimationState(view);
    cameras->GetBelow<FreeLookCarCamera>(true)->aside = aside;
}

void TuningMenu::Open(Ref<SceneObject> page)
{
    HudPart::Show(menu, false);
    openPage = page;
    HudPart::Show(openPage, true);
}

void TuningMenu::ShowMenu()
{
    HudPart::Show(openPage, false);
    HudPart::Show(menu, true);
    const int32_t seconds = GarageSpot::instance ? GarageSpot::instance->SecondsToFit() : 0;
    HudPart::Show(wait, seconds > 0);
    HudPart::Write(waitText, fmt::format("{}:{:02}", seconds / 60, seconds % 60));
}

void TuningMenu::OnFrame()
{
    if (GarageSpot::instance && !CarAt<GarageSpot>())
        Object().SetActive(false);
}

void TuningMenu::OnDisabled()
{
    if (Object().EndsWithScene())
        return;
    HudPart::Show(openPage, false);
    if (GameCanvas::Instance)
        GameCanvas::Instance->Hide_Panel_GarageTuning();
}

}
