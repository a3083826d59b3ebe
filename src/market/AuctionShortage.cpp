#include "market/AuctionShortage.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "market/AuctionSpot.h"
#include "market/AuctionSystem.h"
#include "packages/store/StoreService.h"
#include "startup/QorPlayerPref.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

KIND(AuctionShortage, Component)
{
    FIELD(text);
    FIELD(button);
}

namespace {

struct Shortage {
    std::string text;
    const char* help = nullptr;
};

Shortage ShortageFor(int32_t price)
{
    if (const int32_t missing = price - QorPlayerPref::Money.Get(); missing > 0)
        return {Texts::Fill(Texts::GetOrTerm("You are {0} coins short."), Utils::FormatPrice(missing, false)),
                StoreService::IsConnected() ? "Get coins" : nullptr};
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (!yard || !yard->IsFull())
        return {Texts::GetOrTerm("Buy the car now, or let it go."), "Buy"};
    if (yard->NextSpotToBuy())
        return {Texts::GetOrTerm("Your yard is full. Another spot has room for one more car."),
                "Get a parking spot"};
    return {Texts::GetOrTerm("Your yard is full, and no parking spot is left to buy.")};
}

}

void AuctionShortage::Show() const
{
    const AuctionSystem* hall =
        AuctionSpot::instance ? AuctionSpot::instance->AuctionSystemObj.Get() : nullptr;
    if (!hall)
        return;
    const Shortage shortage = ShortageFor(hall->currentBid);
    text->SetText(shortage.text);
    button->SetActive(shortage.help);
    if (shortage.help)
        button->FindPath("Face/Text")->Get<Label>()->SetTerm(shortage.help);
}
