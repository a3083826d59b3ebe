/*
 * Watches who enters and leaves the dealership's ground. A car of the player's has its place saved
 * and counts once as brought home, while the player on foot sets isPlayerInside and gets buyers
 * looked for. Cover fits the trigger box to another building's area or puts it back as the scene
 * had it.
 */
#include "town/InsideDealershipCollider.h"

#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;

KIND(InsideDealershipCollider, Component) {}

Ref<InsideDealershipCollider> InsideDealershipCollider::instance;

void InsideDealershipCollider::Cover(const BoxCollider* area)
{
    BoxCollider* box = Get<BoxCollider>();
    if (!box)
        return;
    // Taken only once, before the first change, so that a later call without an area finds the
    // scene's values and not those of the last building.
    if (!inScene)
        inScene = {Object().Position(), Object().Rotation(), box->center, box->size};
    if (area) {
        // The object itself moves to the middle of the area, which is why the box's own centre
        // becomes zero.
        Object().SetPositionAndRotation(area->Object().PointToWorld(area->center), area->Object().Rotation());
        box->center = Vec3(0);
        // Size times scale is the area's size in the world, and dividing by this object's scale
        // brings it back to local units: 10 * 2 / 4 = 5.
        box->size = area->size * area->Object().Scale() / Object().Scale();
    } else {
        Object().SetPositionAndRotation(inScene->position, inScene->rotation);
        box->center = inScene->center;
        box->size = inScene->size;
    }
    box->Refresh();
}

bool InsideDealershipCollider::Contains(const Vec3& worldPoint) const
{
    const BoxCollider* box = Get<BoxCollider>();
    return box && box->Contains(worldPoint);
}

static bool IsDay()
{
    // Without a day and night manager it counts as day.
    return !DayNightManager::Instance || !DayNightManager::Instance->isDark;
}

static void ShowWayHere(bool isShown)
{
    if (DealershipDoor::Instance)
        HudPart::Show(DealershipDoor::Instance->HudElementDealership, isShown);
}

// Goes by the tag of the body and not of the collider that touched, so that any part of a car
// stands for the whole. Null for everything else.
static CarInfoRandomizer* PlayersCar(const Collider& visitor)
{
    const Body* body = visitor.AttachedBody();
    return body && body->Object().HasTag("MainCar") ? body->Get<CarInfoRandomizer>().Get() : nullptr;
}

void InsideDealershipCollider::OnTriggerEntered(Collider& visitor)
{
    if (CarInfoRandomizer* car = PlayersCar(visitor)) {
        const bool isHis = ShowroomParkingSpots::IsEligible(car->Object());
        if (car->isInCar && isHis)
            car->Get<CarCustomization>()->SavePos(false); // home, also when the game ends before he gets out
        // Counted only while the count is zero, so later returns add nothing.
        if (isHis && Deeds::Done(Deeds::CarBroughtHome) == 0)
            Deeds::Count(Deeds::CarBroughtHome);
        if (IsDay()) {
            HudPart::Show(car->PathArrow, false);
            ShowWayHere(false);
        }
    } else if (visitor.Object().HasTag("Player") && !isPlayerInside) {
        // Set before buyers are looked for; the test above keeps a second collider of his from
        // starting that again.
        isPlayerInside = true;
        if (SpawnBuyers::instance)
            SpawnBuyers::instance->HasCarsNeedingBuyers(); // offers him one at once
    }
}

void InsideDealershipCollider::OnTriggerLeft(Collider& visitor)
{
    if (PlayersCar(visitor)) {
        if (IsDay())
            ShowWayHere(true);
    } else if (visitor.Object().HasTag("Player"))
        NotePlayerLeft();
}

void InsideDealershipCollider::OnFrame()
{
    // Notices that he is gone even when no leave event arrives.
    if (isPlayerInside && Hearthforge::HeroPlayerScript::IsFarFrom(*this))
        NotePlayerLeft();
}

void InsideDealershipCollider::NotePlayerLeft()
{
    isPlayerInside = false;
    if (GameCanvas::Instance)
        GameCanvas::Instance->Hide_BuyerSpawnInstantBtns();
}
