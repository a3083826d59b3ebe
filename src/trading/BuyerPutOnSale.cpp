#include "trading/BuyerPutOnSale.h"

#include "engine/core/Members.h"

KIND(BuyerPutOnSale, Component)
{
    FIELD(BargainSlider);
    FIELD(BargainMinPrice);
    FIELD(BargainMaxPrice);
    FIELD(BargainYourPrice);
    FIELD(BargainChancesCircleGreen);
    FIELD(BargainChancesPercent);
    FIELD(InitialCarPrice);
    OPERATION(PutOnSaleCar);
    OPERATION(ClosePanel);
    OPERATION(SetFromPercent);
}

bool BuyerPutOnSale::IsV2Car() const
{
    return false;
}

void BuyerPutOnSale::OpenBargain() {}

void BuyerPutOnSale::SetFromPercent(int32_t /*pct*/) {}

void BuyerPutOnSale::SaveBargainPrice() {}

void BuyerPutOnSale::PutOnSaleCar() {}

void BuyerPutOnSale::ClosePanel() {}

void BuyerPutOnSale::OnEnabled() {}
