#include "trading/CarBuyerScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "trading/BuyerController.h"
#include "trading/BuyerPanelStatsChat.h"

KIND(Hearthforge::CarBuyerScript, Component)
{
    FIELD(Name);
    OPERATION(Talk);
    OPERATION(Leave);
}

namespace Hearthforge {

static constexpr float TurnSeconds = 1;

// Of the player's eyes, until he sees the buyer between chat and car.
static constexpr Vec3 Face{0, 1.55f, 0};
static constexpr float FaceHeight = 0.66f, EyesTurnSeconds = 0.6f;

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
    StartRotation();
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentCarToSell = Get<BuyerController>()->CarToBuy;
    hud.Panel_CarBuyer->GetBelow<BuyerPanelStatsChat>(true)->currentBuyer = &Object();
    hud.Show_Panel_CarBuyer();
    if (CameraScript::Instance)
        CameraScript::Instance->TurnToShow(Object().PointToWorld(Face), FaceHeight, EyesTurnSeconds);
}

void CarBuyerScript::StartRotation()
{
    startRotation = Object().Rotation();
    targetRotation = startRotation;
    if (const HeroPlayerScript* player = HeroPlayerScript::Instance.Get()) {
        // Level: he turns on his feet, and only his eyes look up or down.
        Vec3 toPlayer = player->Object().Position() - Object().Position();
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
