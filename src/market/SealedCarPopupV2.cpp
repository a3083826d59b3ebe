#include "market/SealedCarPopupV2.h"

#include "economy/MarketV2.h"
#include "economy/SealedCarV2.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "market/MarketServiceV2.h"
#include "market/SealedTentV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/Till.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

using Economy::CarModelDefV2;
using Hearthforge::AudioManager;
using Hearthforge::GameCanvas;

KIND(SealedCarPopupV2, Component)
{
    FIELD(priceText);
    FIELD(priceGuide);
    FIELD(oddsText);
    FIELD(adButton);
    FIELD(oddsPanel);
    OPERATION(Buy);
    OPERATION(WatchAd);
    OPERATION(ToggleOdds);
    OPERATION(Close);
}

static std::string Coins(int32_t amount)
{
    return Utils::FormatPrice(amount, false);
}

SealedCarPopupV2* SealedCarPopupV2::Find()
{
    return GameCanvas::Instance ? GameCanvas::Instance->Object().GetBelow<SealedCarPopupV2>(true).Get()
                                : nullptr;
}

// From the cheapest to the dearest that may be under a tent.
static std::string PriceGuide()
{
    int32_t least = 0, most = 0;
    for (const CarModelDefV2& model : EconomyService::Catalog())
        if (model.Usable() && model.tier != Economy::TierV2::G) {
            least = least == 0 ? model.max : std::min(least, model.max);
            most = std::max(most, model.max);
        }
    return most > 0 ? fmt::format("{} - {}", Coins(least), Coins(most)) : "16000 - 8000000";
}

int32_t SealedCarPopupV2::PriceNow() const
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const int32_t price = Economy::SealedCarV2::PriceGems(profile, shown->Loc);
    return adDiscount ? Economy::SealedCarV2::WithAd(profile, price) : price;
}

void SealedCarPopupV2::RefreshPrice() const
{
    HudPart::Write(priceText, Coins(PriceNow()));
}

void SealedCarPopupV2::OpenFor(SealedTentV2& tent)
{
    shown = &tent;
    adDiscount = boughtNow = false;
    ++openings;
    Telemetry::EconV2Action(
        "sealed_shown",
        {.amount = PriceNow(), .currency = "gems", .detail = Economy::MarketV2::MarketKey(tent.Loc)});
    HudPart::Show(adButton, true);
    HudPart::Show(oddsPanel, false);
    HudPart::Write(priceGuide, PriceGuide());
    RefreshPrice();
    Object().SetActive(true);
}

void SealedCarPopupV2::Buy()
{
    if (!shown || !shown->OnSaleNow())
        return Close();
    if (!Hearthforge::Till::HasEnough(Hearthforge::Gems(PriceNow()), {"car_purchase", "sealed_car"}))
        return;
    boughtNow = shown->Sell(PriceNow());
    Close();
}

void SealedCarPopupV2::WatchAd()
{
    Hearthforge::Till::SellForAdvert(*this, "sealed_discount", [opening = openings](SealedCarPopupV2& popup) {
        if (opening != popup.openings || !popup.Object().IsActive())
            return;
        popup.adDiscount = true;
        HudPart::Show(popup.adButton, false);
        popup.RefreshPrice();
    });
}

// --- the odds ----------------------------------------------------------------------------------------------

static std::string BandName(const std::vector<int32_t>& edges, size_t band)
{
    if (band == 0)
        return Texts::Fill(Texts::Get("V2_SealedOddsUnder", "Under {0}"), Coins(edges.front()));
    if (band >= edges.size())
        return Texts::Fill(Texts::Get("V2_SealedOddsOver", "Over {0}"), Coins(edges.back()));
    return fmt::format("{} - {}", Coins(edges[band - 1]), Coins(edges[band]));
}

std::string SealedCarPopupV2::Odds() const
{
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const std::vector<double> odds =
        Economy::SealedCarV2::PriceOdds(profile, EconomyService::Catalog(), shown->Loc);
    std::string text = Texts::Get("V2_SealedCarOdds", "What's behind the curtain:") + "\n";
    for (size_t band = 0; band < odds.size(); ++band)
        if (odds[band] > 0)
            text +=
                fmt::format("\n{}:  {:.{}f}%", BandName(Economy::SealedCarV2::PriceBandEdges(profile), band),
                            odds[band], odds[band] < 1 ? 1 : 0);
    return text;
}

void SealedCarPopupV2::ToggleOdds()
{
    if (!shown || !oddsPanel)
        return;
    const bool isShown = !oddsPanel->IsActiveItself();
    if (isShown)
        HudPart::Write(oddsText, Odds());
    oddsPanel->SetActive(isShown);
    AudioManager::Click();
}

void SealedCarPopupV2::Close()
{
    if (!boughtNow && shown && Object().IsActive())
        Telemetry::EconV2Action("sealed_closed", {.amount = PriceNow(),
                                                  .currency = "gems",
                                                  .detail = Economy::MarketV2::MarketKey(shown->Loc),
                                                  .n = adDiscount});
    Object().SetActive(false);
    AudioManager::Click();
}
