// The store's page of bundles: cars with something on top, and the brothers' deal while it runs.
#include "economy/CarCatalogV2.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/cars/CarsInfo.h"
#include "store/BrothersDealV2.h"
#include "store/OfferTime.h"
#include "store/OfferUiV2.h"
#include "store/ShopV2.h"
#include "ui/Utils.h"

// Colour of the picture that BuildBrothers adds to the brothers' card if it has none: it covers
// the card without showing.
static constexpr Color Transparent{0, 0, 0, 0};

// Without the page or the style nothing is built; RefreshBrothers and TickTimer check for that.
// The premium card and the brothers' card take the same place on the left, and RefreshBrothers
// decides which of them shows.
void ShopV2::BuildBundles()
{
    SceneObject* page = Page("CarPacksPopup");
    if (!page || !TakeStyle())
        return;
    ShowTab("btnPacks", Texts::Get("V2_ShopBundles", "Bundles"), "gift");
    SceneObject& bundles = TakeOver(*page, "BundlesV2");

    // A high card on the left, and the others two by two beside it.
    const auto addHero = [&](const char* name) -> SceneObject& {
        // Anchored to the left edge over the full height: 470 wide, with 6 free above and below.
        return Rect(name, bundles, {0, 0}, {0, 1}, {0, 6}, {470, -6}).Object();
    };
    premiumCard = &addHero("Premium");
    // BundleOf's pointer is used unchecked, so Bundles must hold this id and the four below.
    BuildHero(*premiumCard, *PurchasesV2::BundleOf(PurchasesV2::PremiumBundle));
    brothersCard = &addHero("BrothersDeal");
    // It stays empty and hidden until RefreshBrothers finds a running deal and has BuildBrothers
    // fill it.
    brothersCard->SetActive(false);
    int32_t i = 0;
    for (const std::string_view id : {PurchasesV2::WelcomePack, PurchasesV2::ShowroomBundle,
                                      PurchasesV2::DoubleDeal, PurchasesV2::GarageBundle}) {
        // The object is named by the id from "v2_" on, such as v2_welcome_pack.
        Rectangle& card = Rect(id.substr(id.find("v2_")), bundles, {0, 1}, {0, 1}, {0, 0}, {0, 0});
        // i counts left to right, then down: i = 3 gives x = 490 + 475 = 965 and y = -6 - 280 =
        // -286. Cards of 455 by 266 leave gaps of 20 and 14.
        Place(card, {0, 1}, {490 + 475 * (i % 2), -6 - 280 * (i / 2)}, {455, 266});
        BuildGridCard(card.Object(), *PurchasesV2::BundleOf(id));
        ++i;
    }
}

// The brothers' card comes first, because it settles which clock is shown. TickTimer at the end
// fills the clocks at once, rather than at the next tick from OnFrame.
void ShopV2::RefreshBundles()
{
    RefreshBrothers();
    RefreshOffers(bundleCards, &PurchasesV2::Owned);
    TickTimer();
}

void ShopV2::TickTimer()
{
    if (brothersTimer && brothersCard->IsActiveItself()) {
        // When the deal has run out while its card is still up, RefreshBrothers hides it and
        // brings the premium card back.
        if (BrothersDealV2::Active())
            brothersTimer->SetText(OfferTime::Text(BrothersDealV2::SecondsLeft()));
        else
            RefreshBrothers();
    }
    if (!premiumTimer)
        return;
    // It runs in circles, and nothing hangs on it.
    constexpr std::string_view StartKey = "v2_premium_timer_start";
    constexpr int64_t Round = 22 * OfferTime::Hour;
    const int64_t now = OfferTime::Now();
    // A negative start counts as not yet set; the first tick then makes the present time the
    // start.
    if (OfferTime::Get(StartKey) < 0)
        OfferTime::Set(StartKey, now);
    // 23 hours after the start the remainder is 1 hour, and the clock shows 21. If now lies 3
    // hours before the start, the remainder is -3; adding Round makes it 19, and the clock shows
    // 3. What is shown thus stays above 0 and at most 22 hours.
    const int64_t passed = (now - OfferTime::Get(StartKey)) % Round;
    premiumTimer->SetText(OfferTime::Text(Round - (passed + Round) % Round));
}

// --- cars --------------------------------------------------------------------------------------------------

int32_t ShopV2::CarId(std::string_view modelId)
{
    const Economy::CarModelDefV2* model = Economy::CarCatalogV2::FindById(EconomyService::Catalog(), modelId);
    // -1 stands for a model that the catalog doesn't have. CarPicture and the cards hand it on to
    // CarsInfo and NamesV2 as it is.
    return model ? model->ourCarId : -1;
}

// A model missing from the catalog is shown by its id, without a tier.
std::string ShopV2::CarLine(std::string_view modelId)
{
    const Economy::CarModelDefV2* model = Economy::CarCatalogV2::FindById(EconomyService::Catalog(), modelId);
    if (!model)
        return std::string(modelId);
    return NamesV2::Car(model->ourCarId) + " · " + std::string(Economy::TiersV2::Letter(model->tier));
}

// The size is a box for the car to fit in; keepsAspect stops the picture from being stretched to
// its shape.
void ShopV2::CarPicture(SceneObject& parent, std::string_view modelId, const Vec2& anchor,
                        const Vec2& position, const Vec2& size)
{
    Picture& car = Img("Car", parent, Hearthforge::CarsInfo::PictureOf(CarId(modelId)), White);
    car.keepsAspect = true;
    Place(car.Area(), anchor, position, size);
}

// --- what else there is ------------------------------------------------------------------------------------

static LineLayout& Arrange(LineLayout& layout, float spacing, Alignment alignment)
{
    layout.spacing = spacing;
    layout.alignment = alignment;
    // The layout takes over the size of its children, so whoever fills it states sizes through a
    // LayoutElement, as Extra does.
    layout.controlsWidth = layout.controlsHeight = true;
    return layout;
}

// Without an icon, as for NO ADS, the chip holds just the text.
void ShopV2::Extra(SceneObject& row, const SpritePtr& icon, std::string_view text, const Color& color,
                   float iconSize, float textSize) const
{
    SceneObject& chip = Rect("Chip", row, {0, 0}, {1, 1}, {0, 0}, {0, 0}).Object();
    Arrange(*chip.Add<HorizontalLayout>(), iconSize * 0.13f, Alignment::Left);
    if (icon) {
        Picture& picture = Img("Icon", chip, icon, White);
        picture.keepsAspect = true;
        picture.Object().Add<LayoutElement>()->preferredSize = Vec2(iconSize);
    }
    Label& amount = Tmp("Amount", chip, text, textSize, color, Alignment::Left);
    // Tmp cuts long text with an ellipsis; an amount must stay readable in full, so it may run
    // over.
    amount.overflow = TextOverflow::Free;
    // The height is at least 32: icons of 26 give 32, icons of 40 give 40.
    amount.Object().Add<LayoutElement>()->preferredSize.y = std::max(iconSize, 32.0f);
}

// Gems, coins and freedom from ads, in this order; what the bundle doesn't have gets no chip.
void ShopV2::Chips(SceneObject& parent, const PurchasesV2::Bundle& bundle, const Vec2& position, float size,
                   bool isColumn) const
{
    Rectangle& contents = Rect("Contents", parent, {0, 1}, {0, 1}, {0, 0}, {0, 0});
    // The column has room for three chips and 6 more for each: at size 30 it is 210 by 108.
    Place(contents, {0, 1}, position, isColumn ? Vec2(210, (size + 6) * 3) : Vec2(420, size));
    if (isColumn)
        Arrange(*contents.Object().Add<VerticalLayout>(), 6, Alignment::UpperLeft);
    else
        Arrange(*contents.Object().Add<HorizontalLayout>(), 22, Alignment::UpperLeft);
    const auto add = [&](const SpritePtr& icon, const std::string& text, const Color& color) {
        Extra(contents.Object(), icon, text, color, size, 0.95f * size);
    };
    if (bundle.gems > 0)
        add(gemSprite, Utils::FormatPrice(bundle.gems, false), Cyan);
    if (bundle.coins > 0)
        add(coinSprite, Utils::FormatPrice(bundle.coins, false), Gold);
    if (bundle.noAds)
        add(nullptr, Texts::Get("V2_BundleNoAds", "NO ADS"), Green);
}

// The label starts empty; the caller keeps it, and TickTimer or RefreshBrothers writes the time.
// The plate ends 14 short of the card's right edge (-150 + 136).
Label& ShopV2::AddTimer(SceneObject& card) const
{
    Picture& timer = Img("Timer", card, buttonSprite, Red);
    Place(timer.Area(), {1, 1}, {-150, -10}, {136, 44});
    return Tmp("Text", timer.Object(), "", 30, White);
}

// --- the cards ---------------------------------------------------------------------------------------------

void ShopV2::BuildHero(SceneObject& hero, const PurchasesV2::Bundle& bundle)
{
    Img("Frame", hero, outerSprite, Gold);
    // The inner area leaves 62 of the golden frame free at the top; the title, 4 down and 56 high,
    // ends at 60, within that strip.
    Stretch(Img("Inner", hero, innerSprite, {0.33f, 0.2f, 0.6f, 1}, PictureType::Simple).Area(), 7, 7, 7, 62);
    Label& title = Tmp("Title", hero, Texts::Get(bundle.titleTerm, bundle.title), 46, Navy, Alignment::Left);
    title.smallestSize = 26; // long words don't run below the clock
    Place(title.Area(), {0, 1}, {22, -4}, {294, 56});
    premiumTimer = &AddTimer(hero);
    Place(Img("Glow", hero, glowSprite, {1, 1, 1, 0.9f}, PictureType::Simple).Area(), {0.5f, 1}, {-190, -80},
          {380, 260});
    CarPicture(hero, bundle.cars.front(), {0.5f, 1}, {-205, -90}, {410, 240});
    Place(Tmp("CarName", hero, CarLine(bundle.cars.front()), 32, White, Alignment::Left).Area(), {0, 1},
          {24, -340}, {420, 40});
    Chips(hero, bundle, {24, -390}, 40, false);
    // PriceButton is called before FinishCard's own body runs, so the veil that FinishCard adds
    // comes after the button and can cover it. The entry in bundleCards lets RefreshBundles reach
    // price and veil later.
    FinishCard(hero, bundle.id, "shop_bundles", PriceButton(hero, true, {0.5f, 0}, {-190, 24}, {380, 84}),
               true, bundleCards);
}

void ShopV2::BuildGridCard(SceneObject& card, const PurchasesV2::Bundle& bundle)
{
    const bool isWelcome = bundle.id == PurchasesV2::WelcomePack;
    Img("Bg", card, cardSprite, isWelcome ? Color{0.62f, 1, 0.7f, 1} : White);
    Label& title = Tmp("Title", card, Texts::Get(bundle.titleTerm, bundle.title), 34, White, Alignment::Left);
    title.smallestSize = 22;
    Place(title.Area(), {0, 1}, {18, -8}, {300, 46});
    if (bundle.tag) {
        Picture& tag = Img("Tag", card, buttonSprite, isWelcome ? Green : Cyan);
        Place(tag.Area(), {1, 1}, {-134, -12}, {118, 36});
        Tmp("Text", tag.Object(), Texts::Get(bundle.tagTerm, bundle.tag), 24, Navy).smallestSize = 16;
    }
    std::string name = NamesV2::Car(CarId(bundle.cars.front()));
    if (bundle.cars.size() == 1)
        CarPicture(card, bundle.cars.front(), {0, 1}, {12, -56}, {205, 136});
    else {
        // "+1" fits a bundle of two cars; a third would be neither drawn nor counted.
        name += " +1";
        // The second car is made first, smaller and higher up, so that the first car lies in front
        // where they overlap, at x from 96 to 188.
        CarPicture(card, bundle.cars[1], {0, 1}, {96, -50}, {124, 84});
        CarPicture(card, bundle.cars[0], {0, 1}, {6, -82}, {182, 116});
    }
    Chips(card, bundle, {232, -66}, 30, true);
    Place(Tmp("CarName", card, name, 24, Muted, Alignment::Left).Area(), {0, 0}, {18, 18}, {260, 36});
    FinishCard(card, bundle.id, "shop_bundles", PriceButton(card, false, {1, 0}, {-172, 14}, {156, 58}),
               false, bundleCards);
}

// --- the brothers' deal ------------------------------------------------------------------------------------

void ShopV2::RefreshBrothers()
{
    if (!brothersCard || !premiumCard)
        return;
    const bool isActive = BrothersDealV2::Active();
    // The start time tells one deal from another: repeated refreshes keep the card, and a deal
    // with another start gets it built anew.
    if (isActive && brothersBuiltFor != BrothersDealV2::Started())
        BuildBrothers(BrothersDealV2::Started());
    brothersCard->SetActive(isActive);
    premiumCard->SetActive(!isActive);
    // BuildBrothers sets the clock and the price label, so they are touched here only while a deal
    // is active.
    if (!isActive)
        return;
    brothersTimer->SetText(OfferTime::Text(BrothersDealV2::SecondsLeft()));
    brothersPrice->SetText(PriceOr(BrothersDealV2::CurrentPack().id));
}

// The card object stays, with its Picture and Button; its children are replaced.
void ShopV2::BuildBrothers(int64_t started)
{
    brothersBuiltFor = started;
    SceneObject& card = *brothersCard;
    // The old clock and price label go with the children, so brothersTimer and brothersPrice must
    // both be set again below.
    card.ForEachChild([](SceneObject& child) { child.Destroy(); });

    Img("Frame", card, outerSprite, Gold);
    BrothersDealV2::AddHalves(card, {7, 14, 7, 62});
    Label& title = Tmp("Title", card, Texts::Get("V2_BrTitle", "BROTHERS' DEAL"), 46, Navy, Alignment::Left);
    title.smallestSize = 30;
    Place(title.Area(), {0, 1}, {22, -4}, {294, 56});
    brothersTimer = &AddTimer(card);

    for (size_t i = 0; i < 2; ++i) {
        const bool isBrother = i == 1;
        // The middles of the two halves: a glow of 224 that starts 112 to the left covers 9 to 233
        // or 237 to 461 of the card's 470.
        const float x = isBrother ? 349 : 121;
        const auto place = [&](Rectangle& part, const Vec2& position, const Vec2& size) {
            Place(part, {0, 1}, position + Vec2(x, 0), size);
        };
        const std::string tag =
            isBrother ? Texts::Get("V2_BrBrothers", "BROTHER'S") : Texts::Get("V2_BrYours", "YOURS");
        place(Tmp("Tag", card, tag, 38, isBrother ? Color{0.59f, 0.96f, 0.63f, 1} : Gold).Area(), {-110, -70},
              {220, 44});
        const Color light = isBrother ? Color{0.55f, 1, 0.6f, 0.8f} : Color{1, 1, 1, 0.8f};
        place(Img("Glow", card, glowSprite, light, PictureType::Simple).Area(), {-112, -104}, {224, 200});
        const std::string_view model = BrothersDealV2::CurrentPair()[i];
        CarPicture(card, model, {0, 1}, {x - 112, -128}, {224, 156});
        Label& name = Tmp("CarName", card, NamesV2::Car(CarId(model)), 26, White);
        name.smallestSize = 16;
        place(name.Area(), {-108, -294}, {216, 34});
        Rectangle& extras = Rect("Extras", card, {0, 1}, {0, 1}, {0, 0}, {0, 0});
        place(extras, {-112, -338}, {224, 34});
        Arrange(*extras.Object().Add<HorizontalLayout>(), 5, Alignment::Center);
        for (const BrothersDealV2::Extra& extra :
             BrothersDealV2::ExtrasOf(BrothersDealV2::CurrentPack(), isBrother, coinSprite, gemSprite))
            Extra(extras.Object(), extra.icon, extra.text, extra.color, 26, 25);
    }
    // 201 plus half of 68 is 235, the middle of the card.
    Place(Img("Plus", card, OfferUiV2::PlusBadgeSprite(), White).Area(), {0, 1}, {201, -172}, Vec2(68));
    brothersPrice = &PriceButton(card, true, {0.5f, 0}, {-190, 24}, {380, 84});

    if (!card.Get<Picture>())
        card.Add<Picture>()->SetColor(Transparent);
    auto* button = card.GetOrAdd<Button>();
    button->transition = Transition::None;
    // The button outlives a rebuild; without this, a tap would also run the handlers of earlier
    // builds.
    button->onClick.Clear();
    // The tap goes to BrothersDealV2::Open and not straight to Buy, as it does on cards from
    // FinishCard.
    button->onClick.Add([] { BrothersDealV2::Open("menu"); });
}
