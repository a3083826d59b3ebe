#include "store/ContextOfferV2.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "store/OfferUiV2.h"
#include "store/PurchasesV2.h"
#include "store/ShopV2.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

KIND(ContextOfferV2, OfferPopupV2) {}

using OfferUiV2::Gold;
using OfferUiV2::Kit;
using OfferUiV2::White;

const std::vector<ContextOfferV2::CoinPack> ContextOfferV2::Packs{{PurchasesV2::Coins1, "10000", 12800},
                                                                  {PurchasesV2::Coins2, "50000", 72000},
                                                                  {PurchasesV2::Coins3, "500000", 480000},
                                                                  {PurchasesV2::Coins4, "1mil", INT32_MAX}};
const std::vector<ContextOfferV2::CoinPack> ContextOfferV2::GemPacks{
    {PurchasesV2::Gems1, "250", 350},
    {PurchasesV2::Gems2, "500", 900},
    {PurchasesV2::Gems3, "1500", 3600},
    {PurchasesV2::Gems4, "5000", 10000},
    {PurchasesV2::Gems5, "10000", INT32_MAX}};
Ref<ContextOfferV2> ContextOfferV2::open;

static constexpr Color GemBlue{0.45f, 0.86f, 1, 1};

const ContextOfferV2::CoinPack& ContextOfferV2::PackFor(const std::vector<CoinPack>& packs, int32_t missing)
{
    const auto found =
        std::ranges::find_if(packs, [missing](const CoinPack& pack) { return missing <= pack.upTo; });
    return found == packs.end() ? packs.back() : *found;
}

bool ContextOfferV2::Show(bool areGemsShort, int32_t missing)
{
    if (missing <= 0 || !EconomyService::IsV2())
        return false;
    Telemetry::ClearShortfall();
    if (open)
        return true;
    auto* offer = Create<ContextOfferV2>("ContextOfferV2");
    if (!offer)
        return false;
    if (!offer->Build(PackFor(areGemsShort ? GemPacks : Packs, missing), missing, areGemsShort)) {
        offer->Object().Destroy();
        return false;
    }
    open = offer;
    offer->Object().SetActive(true);
    return true;
}

void ContextOfferV2::Buy()
{
    PurchasesV2::Buy(product, "context_offer");
}

// --- building ----------------------------------------------------------------------------------------------

// A card that has only a small pile lends the offer the greatest one of its page.
static SpritePtr PileOf(const SceneObject& tab, const SceneObject& card, bool areGems)
{
    const std::string kind = areGems ? "iap_gem" : "iap_coin";
    const char* name = areGems ? "Image_Gem" : "Image_Coin";
    SpritePtr sprite = OfferUiV2::Sprite(&card, fmt::format("{}/{}", areGems ? "GemsBg" : "CoinsBg", name));
    if (!sprite)
        sprite = OfferUiV2::Sprite(&card, name);
    if (sprite && sprite->name != kind + "1" && sprite->name != kind + "2")
        return sprite;
    for (const Picture* picture : tab.GetAllBelow<Picture>(true))
        if (picture->GetSprite() && picture->GetSprite()->name == kind + "3")
            return picture->GetSprite();
    return sprite;
}

static void AddFirstBuy(SceneObject& card, const Kit& kit)
{
    Picture& badge =
        ShopV2::Img("FirstBuy", card, OfferUiV2::Sprite(kit.normal, "x2Bonus/x2BonusImage"), White);
    ShopV2::Center(badge.Area(), {190, 165}, Vec2(150));
    badge.Object().SetLocalRotation(Space::FromEuler({0, 0, -12}));
    ShopV2::Center(OfferUiV2::Tmp("x2", badge.Object(), "x2", 64, White, *kit.bebas).Area(), {0, 14},
                   {130, 64});
    Label& text = OfferUiV2::Tmp("Text", badge.Object(), Texts::Get("V2_OfferFirstBuy", "FIRST BUY"), 26,
                                 White, *kit.bebas);
    text.smallestSize = 14;
    ShopV2::Center(text.Area(), {0, -30}, {118, 30});
}

static HorizontalLayout& MakeRow(SceneObject& object, float spacing)
{
    auto* row = object.Add<HorizontalLayout>();
    row->spacing = spacing;
    row->alignment = Alignment::Center;
    row->controlsWidth = row->controlsHeight = true;
    return *row;
}

static void AddAmount(SceneObject& card, const Kit& kit, int32_t amount, bool isDoubled, bool areGems)
{
    Rectangle& row = ShopV2::Rect("Amount", card, {0, 0}, {1, 1}, {0, 0}, {0, 0});
    ShopV2::Center(row, {0, -105}, {520, 110});
    MakeRow(row.Object(), 18);
    Label& big = OfferUiV2::Tmp("Big", row.Object(), Utils::FormatPrice(amount * (isDoubled ? 2 : 1), false),
                                108, areGems ? GemBlue : Gold, *kit.bebas);
    big.smallestSize = 60;
    big.Object().Add<LayoutElement>()->preferredSize.y = 110;
    if (!isDoubled)
        return;
    Label& old = OfferUiV2::Tmp("Old", row.Object(), Utils::FormatPrice(amount, false), 52,
                                {0.8f, 0.82f, 0.88f, 1}, *kit.bebas);
    old.smallestSize = 30;
    old.Object().Add<LayoutElement>()->preferredSize.y = 56;
    OfferPopupV2::StrikeThrough(old);
}

static void AddMissing(SceneObject& card, const Kit& kit, int32_t missing, bool areGems)
{
    Picture& pill = ShopV2::Img("Missing", card, ShopV2::VeilSprite(), {0.03f, 0.05f, 0.13f, 0.97f});
    ShopV2::Center(pill.Area(), {0, -192}, {0, 52});
    pill.outlineColor = {1, 0.43f, 0.47f, 0.9f};
    pill.outlineWidth = 2;
    MakeRow(pill.Object(), 0).padding = {26, 0, 26, 2};
    pill.Object().Add<SizeFitter>()->width = Fit::Preferred;
    // "YOU NEED 350 GEMS MORE"
    const std::string unit =
        areGems ? " " + Texts::Get("V2_PackGems", "GEMS") : fmt::format(" <sprite name={}>", kit.moneyIcon);
    const std::string amount =
        fmt::format("<color=#FF6E78>{}</color>{}", Utils::FormatPrice(missing, false), unit);
    Label& text = OfferUiV2::Tmp("Text", pill.Object(),
                                 Texts::Fill(Texts::Get("V2_OfferYouNeed", "YOU NEED {0} MORE"), amount), 28,
                                 {0.75f, 0.8f, 0.9f, 1}, kit.Body());
    text.Object().Add<LayoutElement>()->preferredSize.y = 40;
}

bool ContextOfferV2::Build(const CoinPack& pack, int32_t missing, bool areGems)
{
    const Kit kit = OfferUiV2::Take();
    SceneObject* tab = areGems ? kit.gems : kit.coins;
    const SceneObject* own = tab ? tab->FindChild(pack.card) : nullptr;
    if (!kit.Ok() || !own)
        return false;
    if (areGems)
        offerId = "context_gems";
    product = pack.id;
    trigger = "insufficient_funds";

    SceneObject& card = BuildCard(kit, {.order = 100,
                                        .scale = 1.13f,
                                        .size = {560, 740},
                                        .y = -10,
                                        .frame = Gold,
                                        .inside = {0.36f, 0.22f, 0.68f, 1}});
    SpritePtr glow = areGems ? OfferUiV2::Sprite(own, "GemsBg/Glow") : nullptr;
    if (!glow)
        glow = OfferUiV2::Sprite(kit.best, "Glow");
    ShopV2::Center(ShopV2::Img("Glow", card, glow, White).Area(), {0, 70}, Vec2(470));
    Picture& pile = ShopV2::Img("Pile", card, PileOf(*tab, *own, areGems), White);
    pile.keepsAspect = true;
    ShopV2::Center(pile.Area(), {0, 70}, {330, 260});

    const bool isDoubled = PurchasesV2::IsFirstPurchase(pack.id);
    if (isDoubled)
        AddFirstBuy(card, kit);
    AddAmount(card, kit, PurchasesV2::AmountOf(pack.id), isDoubled, areGems);
    AddMissing(card, kit, missing, areGems);
    AddPrice(
        kit,
        {.fill = Gold, .text = OfferUiV2::Navy, .position = {0, -298}, .size = {420, 86}, .fontSize = 52});
    OfferUiV2::Ribbon(card, kit, {0, 304}, 620,
                      areGems ? Texts::Get("V2_OfferNeedGems", "NEED MORE GEMS?")
                              : Texts::Get("V2_OfferNeedCoins", "NEED MORE COINS?"));
    AddClose({272, 362});
    return true;
}
