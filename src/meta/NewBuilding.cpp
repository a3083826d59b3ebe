/*
 * Fills the panel for a finished building upgrade and shows the building through a camera of its
 * own. Present sets the view points, title and gains before it activates the panel, because
 * OnEnabled places the camera from those points. While the panel is open the player's camera is
 * off; OnDisabled destroys the substitute and brings the player's back.
 */
#include "meta/NewBuilding.h"

#include "engine/audio/AudioListener.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/HudPart.h"
#include "meta/BuildingUpgradeCard.h"
#include "state/AdvancedGameManager.h"
#include "state/BuildingGains.h"
#include "ui/panels/PanelHandle.h"
#include "ui/sound/GameAudio.h"

#include <fmt/format.h>

using Hearthforge::AdvancedGameManager;

KIND(NewBuilding, Component)
{
    FIELD(title);
    FIELD(gains);
    FIELD(gain);
    FIELD(hammer);
    FIELD(applause);
}

void NewBuilding::Present(const BuildingUpgradeCard& built)
{
    const PanelHandle panel{PanelId::Panel_BuildingUpgraded};
    NewBuilding* news = panel.GetComponent<NewBuilding>();
    if (!news)
        return;
    // The card holds both points relative to its building, while the camera is placed in the
    // world.
    news->eye = built.Building().PointToWorld(built.viewFrom);
    news->seen = built.Building().PointToWorld(built.viewAt);
    news->title->SetText(Texts::Fill(Texts::GetOrTerm(built.News()), fmt::to_string(built.upgradeLevel + 1)));
    news->ListGains(built);
    panel.SetActive(true);
}

void NewBuilding::ListGains(const BuildingUpgradeCard& built) const
{
    // The panel may have been shown before, and its old entries would stand among the new ones.
    gains->ForEachChild([](SceneObject& old) { old.Destroy(); });
    for (const auto& [icon, amount, what, isNightly, isCost] : built.Gains()) {
        if (isCost)
            continue;
        const SceneObject& figure = *gain->Instantiate(gains.Get());
        figure.FindChild("Icon")->Get<Picture>()->SetSprite(Sprites::Named(icon));
        figure.FindChild("Amount")->Get<Label>()->SetText(amount);
        figure.FindChild("Name")->Get<Label>()->SetText(what);
    }
}

void NewBuilding::OnEnabled()
{
    const Ref<SceneObject> eyes =
        AdvancedGameManager::Instance ? AdvancedGameManager::Instance->CameraMain : nullptr;
    // Without a player's camera to replace, the panel still shows its text, but there is no view
    // and no sound. The empty camera then tells OnDisabled that nothing has to be undone.
    if (!eyes || !eyes->Get<Camera>())
        return;
    camera = SceneObject::Create("New building's camera");
    camera->SetTag("MainCamera");
    camera->SetPosition(eye);
    camera->SetRotation(Space::LookAlong(seen - eye));
    camera->Add<Camera>()->CopySettings(*eyes->Get<Camera>());
    camera->Add<AudioListener>();
    eyes->SetActive(false);
    StartRoutine(Celebrate());
}

Routine NewBuilding::Celebrate()
{
    constexpr float Stroke = 0.28f; // s
    // The strokes fall at 0, 0.28 and 0.56 s, and the applause at 0.84 s. The waits are in real
    // time, so a paused game doesn't hold them up.
    for (int stroke = 0; stroke < 3; ++stroke) {
        GameAudio::Play(hammer);
        co_await Wait::RealSeconds{Stroke};
    }
    GameAudio::Play(applause);
}

void NewBuilding::OnDisabled()
{
    // When the whole scene ends, there is no view to give back.
    if (!camera || Object().EndsWithScene())
        return;
    camera->Destroy();
    HudPart::Show(AdvancedGameManager::Instance->CameraMain, true);
}
