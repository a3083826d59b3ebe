/*
 * Changes the town scene over to the second economy each time it loads. Apply leaves at once in
 * the first economy and in other scenes. Otherwise it makes sure of the purchase, night and
 * session services, hides what has no use there, builds the markets and gives the remaining spots
 * their unlock levels.
 */
#include "town/V2World.h"

#include "economy/EconomyProfileV2.h"
#include "engine/content/Scenes.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Startup.h"
#include "engine/render/Tint.h"
#include "market/AuctionSpot.h"
#include "market/MarketSiteV2.h"
#include "meta/NightServicesV2.h"
#include "minigames/DragRacingSpot.h"
#include "minigames/DriftingSpot.h"
#include "player/homeless/HomelessNpc.h"
#include "services/CarDetailerScript.h"
#include "services/CarDetailingTrigger.h"
#include "services/GarageSpot.h"
#include "services/LiftStationSpot.h"
#include "state/EconomyService.h"
#include "state/SessionStateV2.h"
#include "store/PurchasesV2.h"
#include "town/JunkyardSpot.h"

static const StartupHook hook(StartupMoment::AfterFirstScene, 1, &V2World::Init);

template <class T>
static void Hide()
{
    for (const T* each : Find::All<T>(true))
        each->Object().SetActive(false);
}

template <class T>
static void UnlockAt(int32_t level)
{
    for (T* each : Find::All<T>(true))
        each->UnlockLevel = level;
}

// Where nobody polishes cars it is dark, and the shutter is down.
static void CloseWorkshop()
{
    // A scene without the workshop is fine, but one that has it must also have the children
    // Closed, Glow and Lamps, since they are used untested.
    SceneObject* workshop = Find::Object("Detailing");
    if (!workshop)
        return;
    workshop->FindChild("Closed")->SetActive(true);
    for (const char* lights : {"Glow", "Lamps"})
        workshop->FindChild(lights)->SetActive(false);
    // Black as the glow colour takes the light out of the Town material; the fields are filled in
    // before Apply.
    Tint& dark = *workshop->Add<Tint>();
    dark.material = "Town";
    dark.property = "_GlowColor";
    dark.color = {0, 0, 0, 1};
    dark.Apply();
}

void V2World::Init()
{
    Scenes::Loaded().Add([](Ref<Scene> scene) { Apply(*scene); });
    // The hook runs after the first scene has loaded, so that scene is handled directly and the
    // event serves the later ones.
    Apply(*Scene::Active());
}

void V2World::Apply(const Scene& scene)
{
    // The scene is known by its name alone: renamed, it would keep the look of the first economy.
    if (!EconomyService::IsV2() || scene.Name() != "Gameplay")
        return;
    PurchasesV2::Ensure();
    NightServicesV2::Ensure();
    SessionStateV2::Ensure();

    Hide<DriftingSpot>();
    if (SceneObject* pin = Find::Object("DriftMinimap"))
        pin->SetActive(false); // there is nothing to do there
    if (SceneObject* hall = Find::Object("Drift hall"))
        hall->FindChild("Closed")->SetActive(true);
    Hide<Hearthforge::CarDetailingTrigger>();
    Hide<Hearthforge::CarDetailerScript>();
    Hide<HomelessNpc>();
    CloseWorkshop();

    MarketSiteV2::BuildAll();
    if (SceneObject* guests = Find::Object("Guests of the markets"))
        guests->SetActive(false); // sellers take their places

    // The profile decides the levels; whatever the spots held before is overwritten.
    const Economy::UnlockLevels& levels = EconomyService::Profile().unlocks;
    UnlockAt<Hearthforge::LiftStationSpot>(levels.repair);
    UnlockAt<Hearthforge::JunkyardSpot>(levels.scrapyard);
    UnlockAt<AuctionSpot>(levels.auction);
    UnlockAt<DragRacingSpot>(levels.race);
    UnlockAt<Hearthforge::GarageSpot>(levels.tuning);
}
