#include "services/FuelPump.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/GasStationSpot.h"
#include "services/PumpFigures.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"

#include <algorithm>
#include <array>

KIND(Hearthforge::FuelPump, Component)
{
    FIELD(hand);
    FIELD(figures);
    FIELD(flow);
    FIELD(taken);
    FIELD(inserted);
    FIELD(full);
    FIELD(hungUp);
}

namespace Hearthforge {

static constexpr float Reach = 8; // metres
static constexpr float Tank = 45; // litres
static constexpr const char* HowToRefuel = "Look at the car and tap Interact to refuel it!";
static const Pose InHand{
    .position{0.2f, -0.18f, 0.45f}, // from the eyes
    .rotation = Space::LookAlong({-1, -0.8316f, -0.3742f}, {0, -0.4104f, 0.9119f}),
    .scale = Vec3(0.5f),
};

static const ItemUse pumps(ItemType::FuelPump, [](ItemScript& item) {
    item.Get<FuelPump>()->Use();
    item.eventToInvokeWhenInteract.Raise();
});

// --- what the player does ----------------------------------------------------------------------------------

static bool DoesPlayerLookAt(const SceneObject& car)
{
    const SceneObject& eyes = Camera::Main()->Object();
    std::array<RayHit, 32> hits;
    const size_t count =
        Physics::RayAll(eyes.Position(), eyes.Forward(), 4.5f, hits, {.triggers = Triggers::Include});
    return std::any_of(hits.begin(), hits.begin() + count,
                       [&](const RayHit& hit) { return hit.collider->Object().IsBelow(car); });
}

void FuelPump::Use()
{
    if (TryInsertIntoCar(true)) // as its prompt says, also where the pump stands before the car
        return;
    // Whoever has just been told to look at the car and tap may do only the latter.
    constexpr double Reads = 6; // seconds
    const bool hangsItUp = DoesPlayerFaceItsPlace() && !WasTakenWithin(Reads);
    if (!isHolding || !CarAt<GasStationSpot>() || hangsItUp)
        Interact();
    else
        GameCanvas::Instance->Show_Warning_Not(HowToRefuel, false);
}

void FuelPump::Interact()
{
    if (WasTakenWithin(ToBeSure))
        return;
    if (isHolding)
        return ResetToInitialPosition();
    if (!Take(Object(), InHand))
        return;
    GameAudio::PlayAt(taken, Object().Position());
    GameCanvas::Instance->Show_Warning_Not(HowToRefuel, true);
    const SceneObject* car = CarAt<GasStationSpot>();
    filler = car ? car->Get<CarCustomization>()->RefuellingSpot : Ref<SceneObject>();
    if (filler)
        filler->SetActive(true);
    GasStationSpot::instance->ShowNextStep();
}

// --- where the nozzle is -----------------------------------------------------------------------------------

bool FuelPump::TryInsertIntoCar(bool needLook)
{
    if (!isHolding || !filler || (needLook && !DoesPlayerLookAt(*filler->Parent())))
        return false;
    HangUp(Object()); // only his hand lets go of it
    Object().SetPositionAndRotation(filler->Position(), filler->Rotation());
    Object().SetLocalScale(filler->Scale());
    ShowGhost(false);
    isInserted = true;
    const CarInfoRandomizer& car = *filler->GetAbove<CarInfoRandomizer>();
    price = float(ServicePrices::Refuel(&car.Object()));
    litres = Tank * float(100 - car.carFuel) / 100;
    GameAudio::PlayAt(inserted, Object().Position());
    flow->Play();
    return true;
}

// It runs fastest in the middle, and its pitch climbs as the tank fills.
void FuelPump::ShowFlow(float part) const
{
    const float share = Space::SmoothStep(part);
    figures->Show(share * price, share * litres);
    flow->pitch = 1 + 0.12f * part;
    if (part == 1)
        GameAudio::PlayAt(full, Object().Position());
}

void FuelPump::ResetToInitialPosition()
{
    isInserted = false;
    flow->Stop();
    HangUp(Object());
    GameAudio::PlayAt(hungUp, Object().Position());
    ShowGhost(true);
    if (filler)
        filler->SetActive(false);
    filler = {};
    GasStationSpot::instance->ShowNextStep();
}

// The one that shows where it belongs.
void FuelPump::ShowGhost(bool isShown)
{
    if (MeshRenderer* ghost = filler ? filler->GetBelow<MeshRenderer>(true).Get() : nullptr)
        ghost->SetEnabled(isShown);
}

void FuelPump::OnFrame()
{
    if ((isHolding && IsOutOfReach(Object(), Reach)) || (isInserted && !filler))
        ResetToInitialPosition();
    ShowPrompt(isHolding && filler && DoesPlayerLookAt(*filler->Parent()));
}

// Beside the key that refuels it.
void FuelPump::ShowPrompt(bool isShown)
{
    if (isShown)
        GameCanvas::Instance->Show_Warning(*Get<ItemScript>(), Texts::GetOrTerm("Refuel"));
    else if (isPrompted && GameCanvas::Instance)
        GameCanvas::Instance->Hide_Warning();
    isPrompted = isShown;
}

// With the player who holds it, as when he gets into a car.
void FuelPump::OnDisabled()
{
    if (isHolding)
        CallLater(&FuelPump::ResetToInitialPosition, 0);
}

}
