#include "trading/CarSellerScript.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "hud/GameCanvas.h"
#include "market/SealedTentV2.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "state/EconomyService.h"
#include "trading/DealView.h"
#include "trading/SellerCarSpawn.h"

#include <algorithm>

KIND(Hearthforge::CarSellerScript, Component)
{
    FIELD(Name);
    FIELD(isFemale);
    OPERATION(Leave);
}

static constexpr float TurnSeconds = 1;

namespace Hearthforge {

// Whose car has been sold, or hasn't come yet, has nothing to talk about.
static const ItemUse carSellers(ItemType::CarSeller, [](ItemScript& item) {
    if (EconomyService::IsV2() && SealedTentV2::Talk(item.Object()))
        return;
    CarSellerScript* seller = item.Get<CarSellerScript>();
    const SellerCarSpawn* spot = item.Get<SellerCarSpawn>();
    if (seller && !seller->hasSoldCar && spot && spot->HasCarForSale())
        seller->Talk();
});

void CarSellerScript::OnEnabled()
{
    animator = Get<Animator>();
    RememberFacing();
}

void CarSellerScript::Talk()
{
    if (GameCanvas* hud = GameCanvas::Instance.Get()) {
        hud->CurrentCarSeller = &Object();
        hud->Show_Panel_CarSale();
    }
    const SellerCarSpawn* spot = Get<SellerCarSpawn>();
    if (spot && spot->car_container)
        DealView::ShowWith(Object(), *spot->car_container);
    StartRotation();
    if (animator)
        animator->SetTrigger(Random::Shared().Below(2) == 0 ? "Talk0" : "Talk1");
}

void CarSellerScript::Leave()
{
    if (GameCanvas::Instance)
        GameCanvas::Instance->Hide_Panel_SellerShop();
}

void CarSellerScript::RememberFacing()
{
    initialRotation = Object().Rotation();
}

void CarSellerScript::StartRotation()
{
    if (const HeroPlayerScript* player = HeroPlayerScript::Instance.Get())
        TurnTo(Space::LookAlong(player->WhereHeWillStand() - Object().Position()));
}

void CarSellerScript::ResetToInitialRotation()
{
    TurnTo(initialRotation);
}

void CarSellerScript::ResetToInitialRotationInstant()
{
    isRotating = false;
    rotationTime = 0;
    Object().SetRotation(initialRotation);
}

void CarSellerScript::TurnTo(const Quat& rotation)
{
    startRotation = Object().Rotation();
    targetRotation = rotation;
    rotationTime = 0;
    isRotating = true;
}

void CarSellerScript::OnFrame()
{
    if (!isRotating)
        return;
    rotationTime += Clock::GameFrame();
    Object().SetRotation(
        glm::slerp(startRotation, targetRotation, std::min(rotationTime / TurnSeconds, 1.0f)));
    isRotating = rotationTime < TurnSeconds;
}

}
