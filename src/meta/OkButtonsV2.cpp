/*
 * Changes the labels "Exit" and "Close" to "OK" on a fixed list of panels. Panels reach Relabel in
 * two ways: from the loader as they are instantiated, and from a search of the Gameplay scene for
 * those that already stand in it.
 */
#include "meta/OkButtonsV2.h"

#include "base/Unicode.h"
#include "engine/content/Scenes.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Startup.h"
#include "engine/ui/Label.h"
#include "state/EconomyService.h"
#include "ui/panels/PanelLoader.h"

#include <algorithm>

static const StartupHook hook(StartupMoment::AfterFirstScene, 4, &OkButtonsV2::Init);

static constexpr PanelId Panels[] = {PanelId::Panel_CarPurchased, PanelId::Panel_CarPurchasedAuction,
                                     PanelId::Panel_CarSold,      PanelId::Panel_SuccessCarSpotParking,
                                     PanelId::IapPurchasedPopup,  PanelId::Panel_Sleeping};

void OkButtonsV2::Init()
{
    PanelLoader::Instantiated.Add([](PanelId id, Ref<SceneObject> panel) {
        if (panel)
            Relabel(id, *panel);
    });
    Scenes::Loaded().Add([](Ref<Scene> scene) { RelabelScene(*scene); });
    // The first scene was loaded before this handler was added, so it needs a pass of its own.
    RelabelScene(*Scene::Active());
}

void OkButtonsV2::RelabelScene(const Scene& scene)
{
    if (scene.Name() != "Gameplay")
        return;
    for (const PanelId id : Panels)
        if (const SceneObject* panel = Find::Object(PanelIds::PrefabName(id), true))
            Relabel(id, *panel);
}

void OkButtonsV2::Relabel(PanelId id, const SceneObject& panel)
{
    if (!EconomyService::IsV2() || !std::ranges::count(Panels, id))
        return;
    for (Label* label : panel.GetAllBelow<Label>(true)) {
        // Case and outer spaces don't matter: " Close " matches too. A label that already says
        // "OK" no longer matches, so repeated passes change nothing.
        const std::string text = ToUpper(Trim(label->Text()));
        if (text == "EXIT" || text == "CLOSE")
            label->SetText("OK");
    }
}
