#include "trading/CarBuyerScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/DealView.h"

KIND(Hearthforge::CarBuyerScript, Component)
{
    FIELD(Name);
    OPERATION(Talk);
    OPERATION(Leave);
}

namespace Hearthforge {

static constexpr float TurnSeconds = 1;

static const ItemUse buyers(ItemType::CarBuyer, [](ItemScript& item) {
    BuyerController& buyer = *item.Get<BuyerController>();
    buyer.Talk();
    if (buyer.CarToBuy)
        item.Get<CarBuyerScript>()->Talk();
    else
        buyer.ForceSendHome(); // somebody else has got it
});

void CarBuyerScript::Talk()
{
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentCarToSell = Get<BuyerController>()->CarToBuy;
    hud.Panel_CarBuyer->GetBelow<BuyerPanelStatsChat>(true)->currentBuyer = &Object();
    hud.Show_Panel_CarBuyer();
    DealView::ShowWith(Object(), *hud.CurrentCarToSell);
    StartRotation();
}

void CarBuyerScript::StartRotation()
{
    startRotation = Object().Rotation();
    targetRotation = startRotation;
    if (const HeroPlayerScript* player = HeroPlayerScript::Instance.Get()) {
        // Level: he turns on his feet, and only his eyes look up or down.
        Vec3 toPlayer = player->WhereHeWillStand() - Object().Position();
        toPlayer.y = 0;
        targetRotation = Space::LookAlong(toPlayer);
    }
    rotationTime = 0;
    isRotating = true;
}

void CarBuyerScript::OnFrame()
{
    if (!isRotating)
        return;
    rotationTime += Clock::GameFrame();
    const float part = std::min(rotationTime / TurnSeconds, 1.0f);
    Object().SetRotation(glm::slerp(startRotation, targetRotation, part));
    isRotating = part < 1;
}

void CarBuyerScript::Leave()
{
    GameCanvas::Instance->Hide_Panel_SellerShop();
}

}
