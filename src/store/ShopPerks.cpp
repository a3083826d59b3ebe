// The store's page of perks: bought once, and for good.
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "startup/QorPlayerPref.h"
#include "store/ShopV2.h"

// The order counts: BuildPerks makes the first one the large card and the others small ones. A new
// perk also needs its case in HasPerk.
const std::vector<ShopV2::Perk> ShopV2::Perks{
    {PurchasesV2::RemoveAds, "REMOVE ADS", "V2_PerkRemoveAds", "No forced ads", "V2_PerkRemoveAdsLine",
     "EconomyV2/perk_noads"},
    {PurchasesV2::BillFree, "BILL-FREE", "V2_PerkBillFree", "No daily bills", "V2_PerkBillFreeLine",
     "EconomyV2/perk_billfree"}};

static constexpr const char* Crown = "EconomyV2/perk_crown";

// RefreshOffers takes this as its test for perkCards. An id that is neither of the two gives
// false, so its card would stay on sale.
bool ShopV2::HasPerk(std::string_view id)
{
    return id == PurchasesV2::RemoveAds ? QorPlayerPref::AdsRemoved.Get()
                                        : id == PurchasesV2::BillFree && PurchasesV2::NoBillsForever();
}

// HideFreeTabs has hidden this tab before. If the page, the tab or the style is missing, it stays
// hidden and the page is left as it was.
void ShopV2::BuildPerks()
{
    SceneObject* page = Page("FreeServicesPopup");
    if (!page || !Tab("btnFreeServices") || !TakeStyle())
        return;
    ShowTab("btnFreeServices", Texts::Get("V2_ShopPerks", "Perks"), "crown");
    SceneObject& perks = TakeOver(*page, "PerksV2");
    BuildPerkHero(Rect("v2_remove_ads", perks, {0, 0}, {0, 1}, {0, 6}, {600, -6}).Object(), Perks.front());
    for (size_t i = 1; i < Perks.size(); ++i) {
        Rectangle& card =
            Rect(Perks[i].id.substr(Perks[i].id.find("v2_")), perks, {0, 0}, {0, 0}, {0, 0}, {0, 0});
        // A single small card stands halfway up, with anchor and pivot at 0.5 and y = 0. With more
        // perks the cards hang from the top, at -6, -286 and so on. They start at 620, which is 20
        // to the right of the large card.
        const bool isAlone = Perks.size() == 2;
        const Vec2 corner(0, isAlone ? 0.5f : 1);
        card.SetPivot(corner);
        card.Place(corner, corner, {620, isAlone ? 0 : -6 - 280 * float(i - 1)}, {800, 266});
        BuildPerkCard(card.Object(), Perks[i]);
    }
}

// Built like the large card of the bundles, with the title in the golden strip, but without a
// clock.
void ShopV2::BuildPerkHero(SceneObject& hero, const Perk& perk)
{
    const Vec2 top(0.5f, 1);
    Img("Frame", hero, outerSprite, Gold);
    Stretch(Img("Inner", hero, innerSprite, {0.33f, 0.2f, 0.6f, 1}, PictureType::Simple).Area(), 7, 7, 7, 62);
    Label& title = Tmp("Title", hero, Texts::Get(perk.titleTerm, perk.title), 50, Navy);
    title.smallestSize = 30;
    Place(title.Area(), {0, 1}, {20, -4}, {560, 56});
    Place(Img("Glow", hero, glowSprite, {1, 0.75f, 0.75f, 0.9f}, PictureType::Simple).Area(), top,
          {-200, -76}, {400, 260});
    Picture& icon = Img("Icon", hero, Sprites::Named(perk.icon), White);
    icon.keepsAspect = true;
    Place(icon.Area(), top, {-115, -86}, {230, 230});
    Label& line = Tmp("Line", hero, Texts::Get(perk.lineTerm, perk.line), 38, White);
    line.smallestSize = 24;
    Place(line.Area(), top, {-280, -330}, {560, 48});
    Forever(hero, top, {0, -386}, 30, true);
    // perkCards is a list apart from bundleCards because its entries are tested with HasPerk
    // instead of Owned.
    FinishCard(hero, perk.id, "shop_perks", PriceButton(hero, true, {0.5f, 0}, {-200, 24}, {400, 84}), true,
               perkCards);
}

// The icon ends at 26 + 210 = 236; title, line and ribbon start at 262 beside it.
void ShopV2::BuildPerkCard(SceneObject& card, const Perk& perk)
{
    Img("Bg", card, cardSprite, White);
    Picture& icon = Img("Icon", card, Sprites::Named(perk.icon), White);
    icon.keepsAspect = true;
    Place(icon.Area(), {0, 1}, {26, -36}, {210, 194});
    Label& title = Tmp("Title", card, Texts::Get(perk.titleTerm, perk.title), 48, White, Alignment::Left);
    title.smallestSize = 28;
    Place(title.Area(), {0, 1}, {262, -20}, {510, 58});
    Label& line = Tmp("Line", card, Texts::Get(perk.lineTerm, perk.line), 32, Muted, Alignment::Left);
    line.smallestSize = 22;
    Place(line.Area(), {0, 1}, {262, -80}, {510, 42});
    Forever(card, {0, 1}, {262, -134}, 26, false);
    FinishCard(card, perk.id, "shop_perks", PriceButton(card, false, {1, 0}, {-226, 20}, {204, 64}), false,
               perkCards);
}

// A ribbon as wide as its crown and text need, so that a translation of any length fits.
void ShopV2::Forever(SceneObject& parent, const Vec2& anchor, const Vec2& position, float size,
                     bool isCentered) const
{
    Picture& ribbon = Img("Forever", parent, buttonSprite, {0.27f, 0.19f, 0.03f, 0.95f});
    // The pivot is set here and not through Place, which puts it on the left: a centred ribbon
    // must grow to both sides, the other one to the right.
    ribbon.Area().SetPivot({isCentered ? 0.5f : 0, 1});
    // The width comes from the SizeFitter below. At size 30 the height is 46, and the padding of 6
    // and 6 leaves 34 for the row.
    ribbon.Area().Place(anchor, anchor, position, {0, size + 16});
    auto* row = ribbon.Object().Add<HorizontalLayout>();
    row->padding = {16, 6, 18, 6};
    row->spacing = 8;
    row->alignment = Alignment::Center;
    row->controlsWidth = row->controlsHeight = true;
    ribbon.Object().Add<SizeFitter>()->width = Fit::Preferred;
    Picture& crown = Img("Crown", ribbon.Object(), Sprites::Named(Crown), White);
    crown.keepsAspect = true;
    // At size 30 the crown gets a box of 33 by 24.
    crown.Object().Add<LayoutElement>()->preferredSize = {1.1f * size, 0.8f * size};
    Label& text =
        Tmp("Text", ribbon.Object(), Texts::Get("V2_PerkForever", "FOREVER"), size, Gold, Alignment::Left);
    // The ribbon follows the text, so the ellipsis from Tmp isn't wanted here.
    text.overflow = TextOverflow::Free;
    text.Object().Add<LayoutElement>()->preferredSize.y = size;
}
