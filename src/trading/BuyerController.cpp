#include "trading/BuyerController.h"

#include "engine/core/Members.h"

KIND(BuyerController, Component) {}

void BuyerController::ForceSendHome()
{
    Object().Destroy();
}
