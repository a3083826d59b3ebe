#include "services/tuning/PartRow.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "services/tuning/PartShop.h"
#include "ui/Utils.h"

KIND(Hearthforge::PartRow, Component)
{
    FIELD(PartNbr);
    FIELD(page);
    FIELD(PartImage);
    FIELD(noPart);
    FIELD(SelectedObj);
    FIELD(PriceObj);
    FIELD(CoinObj);
    FIELD(Price);
    FIELD(frame);
    OPERATION(ChangeCarPart);
    OPERATION(BuyCarPart);
}

namespace Hearthforge {

void PartRow::UpdatePrices()
{
    const PartShop::Offer offer = page->OfferOf(PartNbr);
    PartImage->SetSprite(offer.picture);
    PartImage->Object().SetActive(offer.picture != nullptr);
    HudPart::Show(noPart, PartNbr == PartKind::None);
    HudPart::Show(SelectedObj, offer.isFitted);
    HudPart::Show(PriceObj, !offer.isFitted);
    HudPart::Show(CoinObj, !offer.isHis);
    HudPart::Write(Price, offer.isHis ? Texts::GetOrTerm("USE") : Utils::FormatPrice(offer.price, false));
    HudPart::Show(frame, offer.isWorn);
}

void PartRow::ChangeCarPart()
{
    page->ChangeCarPart(PartNbr);
}

void PartRow::BuyCarPart()
{
    ChangeCarPart();
    page->BuyAndApply();
}

}
