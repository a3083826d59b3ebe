#include "market/LocalCarsList.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "market/LocalCarListElement.h"
#include "state/Till.h"
#include "town/TriggerCarSpawn.h"
#include "trading/SellerCarSpawn.h"

using Hearthforge::GameCanvas;

KIND(LocalCarsList, Component)
{
    FIELD(LocalListElement);
    FIELD(CarListContent);
    FIELD(TeleportPopup);
    OPERATION(BuyTeleport);
    OPERATION(BuyRewardedTeleport);
    OPERATION(RefreshLocalCarList);
}

Ref<LocalCarsList> LocalCarsList::instance;

template <class Do>
static void ForEachSeller(Do&& action)
{
    if (!GameCanvas::Instance)
        return;
    for (const Ref<TriggerCarSpawn>& group : GameCanvas::Instance->TriggerCarSpawns) {
        if (!group->Object().IsActive()) // nobody may go there yet
            continue;
        for (const Ref<SellerCarSpawn>& seller : group->characters)
            if (seller)
                action(*group, *seller);
    }
}

void LocalCarsList::ClearList()
{
    CarListContent->ForEachChild([](SceneObject& row) { row.Destroy(); });
}

void LocalCarsList::CreateList()
{
    ClearList();
    ForEachSeller([this](const TriggerCarSpawn& group, SellerCarSpawn& seller) {
        int32_t carId = 0;
        if (!seller.TryPromiseCar(carId))
            return;
        LocalCarListElement& row =
            *LocalListElement->Instantiate(CarListContent.Get())->Get<LocalCarListElement>();
        row.TeleportPosition = group.TeleportCharacterPos;
        row.LookAtTarget = &seller.Object();
        row.GenerateCarStats(carId);
    });
}

void LocalCarsList::BuyTeleport()
{
    SelectedLocalListElement->BuyTeleport();
}

// He goes only while the list still has that car.
void LocalCarsList::BuyRewardedTeleport()
{
    Hearthforge::Till::SellForAdvert(*SelectedLocalListElement, "teleport_car",
                                     [](LocalCarListElement& row) { row.Teleport(); });
}

// Cars that stand in the town already stay.
void LocalCarsList::RefreshLocalCarList()
{
    Hearthforge::Till::SellForAdvert("market_refresh", [list = Ref(this)] {
        ForEachSeller([](const TriggerCarSpawn&, SellerCarSpawn& seller) { seller.WithdrawPromise(); });
        if (list && list->IsActiveAndEnabled())
            list->CreateList();
        GameCanvas::Instance->Show_Warning_Not("Online Car List Refresh!", true);
    });
}
