#include "store/GrandOpeningV2.h"

#include "economy/CarCatalogV2.h"
#include "economy/CarValueV2.h"
#include "economy/MarketCarV2.h"
#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "meta/TutorialV2.h"
#include "packages/store/StoreService.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/Till.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCarsV2.h"
#include "store/OfferTime.h"
#include "store/OfferUiV2.h"
#include "store/ShopV2.h"
#include "store/StoreNotice.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

KIND(GrandOpeningV2, OfferPopupV2) {}

using Hearthforge::AdvancedGameManager;

Ref<GrandOpeningV2> GrandOpeningV2::instance;
bool GrandOpeningV2::shownThisSession = false;

static constexpr std::string_view StartKey = "v2_grand_opening_start"; // of the discount: the first showing
static constexpr Stored<bool> WasBought{"v2_grand_opening_bought"};

static const Economy::CarModelDefV2* Model()
{
    return Economy::CarCatalogV2::FindById(EconomyService::Catalog(), GrandOpeningV2::CarModel);
}

bool GrandOpeningV2::Bought()
{
    return WasBought.Get();
}

bool GrandOpeningV2::Eligible()
{
    return EconomyService::IsV2() && !TutorialV2::Active() && !Bought() && !QorPlayerPref::AdsRemoved.Get();
}

int64_t GrandOpeningV2::SecondsLeft()
{
    constexpr int64_t Whole = DiscountHours * OfferTime::Hour;
    const int64_t started = OfferTime::Began(StartKey);
    return started < 0 ? Whole : OfferTime::Left(started, Whole);
}

int32_t GrandOpeningV2::PriceNow()
{
    return SecondsLeft() > 0 ? PriceDiscounted : PriceFull;
}

// --- offering it -------------------------------------------------------------------------------------------

void GrandOpeningV2::AtTutorialEnd()
{
    if (Eligible() && OfferTime::Get(StartKey) < 0)
        Queue("tutorial_end");
}

void GrandOpeningV2::AtSessionStart()
{
    if (Eligible() && !shownThisSession)
        Queue("session_start");
}

void GrandOpeningV2::Queue(const char* why)
{
    // Whoever lacks the gems would have to buy them.
    if (!StoreService::IsConnected() && QorPlayerPref::Gems.Get() < PriceNow())
        return;
    if (!instance) {
        instance = Create<GrandOpeningV2>("GrandOpeningV2");
        if (!instance)
            return;
        if (!instance->Build()) {
            instance->Object().Destroy();
            return;
        }
    }
    shownThisSession = true;
    PopupQueue::Show(&instance->Object(), [why] {
        if (instance)
            instance->trigger = why;
    });
}

void GrandOpeningV2::OnShown()
{
    if (OfferTime::Get(StartKey) >= 0)
        return;
    OfferTime::Set(StartKey, OfferTime::Now());
    Prefs::Save();
}

void GrandOpeningV2::Refresh()
{
    const int64_t left = SecondsLeft();
    const bool isDiscounted = left > 0;
    price = PriceNow();
    priceText->SetText(Utils::FormatPrice(price, false));
    timerText->SetText(OfferTime::Text(left));
    timerText->Object().Parent()->SetActive(isDiscounted);
    discountStar->SetActive(isDiscounted);
    oldPrice->SetActive(isDiscounted);
}

void GrandOpeningV2::Buy()
{
    const EconReason reason{"offer", "grand_opening"};
    if (Bought() || !Hearthforge::Till::Sell(Hearthforge::Gems(price), reason, [&] { Grant(reason); }))
        return;
    Close(false);
    StoreNotice::Tell(Texts::Get("V2_GoBought", "Your new car is waiting at the office!"), true);
}

void GrandOpeningV2::Grant(const EconReason& reason)
{
    WasBought.Set(true);
    if (const Economy::CarModelDefV2* model = Model()) {
        Economy::MarketCarV2 car{.model = model};
        car.ask = Economy::CarValueV2::Ask(EconomyService::Profile(), model->max, car.state);
        OwnedCarsV2::Give(car, {.source = "grand_opening"});
    }
    AdvancedGameManager::Get(CollactableType::Money, Coins, reason);
    QorSegmentation::RemoveAds();
    Prefs::Save();
}

// --- its popup ---------------------------------------------------------------------------------------------

static void AddTags(SceneObject& card, const OfferUiV2::Kit& kit)
{
    Rectangle& tags = ShopV2::Rect("Tags", card, {0, 0}, {1, 1}, {0, 0}, {0, 0});
    ShopV2::Center(tags, {-330, -214}, {600, 40});
    auto* row = tags.Object().Add<HorizontalLayout>();
    row->spacing = 10;
    row->alignment = Alignment::Center;
    row->controlsWidth = row->controlsHeight = true;
    const auto add = [&](const char* term, const char* english, const Color& fill) {
        OfferUiV2::Tag(tags.Object(), Texts::Get(term, english), fill, 26, *kit.bebas);
    };
    add("V2_GoTagKm", "0 KM", {0.16f, 0.47f, 0.78f, 1});
    add("V2_GoTagNoDamage", "NO DAMAGE", {0.16f, 0.59f, 0.31f, 1});
    add("V2_GoTagClean", "SPOTLESS", {0.47f, 0.27f, 0.78f, 1});
}

static void AddRows(SceneObject& card, const OfferUiV2::Kit& kit, const SpritePtr& picture,
                    const std::string& name)
{
    using namespace OfferUiV2;
    constexpr RowStyle Rows{
        {0.05f, 0.04f, 0.16f, 0.97f}, {0.45f, 0.36f, 0.85f, 0.9f}, {0.75f, 0.79f, 0.9f, 1}};
    const std::string coins = Texts::Fill(Texts::Get("V2_GoCoinsRow", "+{0} COINS"),
                                          Utils::FormatPrice(GrandOpeningV2::Coins, false));
    const RowContent contents[]{
        {picture, 78, Texts::Get("V2_GoCarRow", "A RARE CAR"), White,
         Texts::Fill(Texts::Get("V2_GoCarSub", "{0}, as new"), name)},
        {kit.Coin(), 52, coins, Gold, Texts::Get("V2_GoCoinsSub", "straight to your balance")},
        {Sprites::Named("EconomyV2/perk_noads"),
         54,
         Texts::Get("V2_GoNoAdsRow", "NO ADS"),
         {0.5f, 0.92f, 0.56f, 1},
         Texts::Get("V2_GoNoAdsSub", "no more forced ads, forever")}};
    float y = 30;
    for (const RowContent& content : contents) {
        Row(card, kit, {40, y}, {560, 70}, content, Rows);
        y -= 82;
    }
}

bool GrandOpeningV2::Build()
{
    using namespace OfferUiV2;
    const Kit kit = Take();
    const Economy::CarModelDefV2* model = Model();
    if (!kit.Ok() || !model || !Hearthforge::CarsInfo::instance)
        return false;
    const SpritePtr picture = Hearthforge::CarsInfo::PictureOf(model->ourCarId);
    const std::string name = NamesV2::Car(model->ourCarId);

    SceneObject& card =
        BuildCard(kit, {.size = {1320, 630}, .y = -20, .frame = Gold, .inside = {0.17f, 0.13f, 0.42f, 1}});
    AddRays({1, 0.86f, 0.47f, 0.16f}, {-330, 10});
    AddCar(kit, {-330, 45}, picture, {500, 290});
    ShopV2::Center(Tmp("CarName", card, name, 56, White, *kit.bebas).Area(), {-330, -150}, {560, 64});
    AddTags(card, kit);

    Left(Tmp("Welcome", card, Texts::Get("V2_GoWelcome", "WELCOME TO THE BUSINESS!"), 52, Gold, *kit.bebas),
         40, 205, 560, 60)
        .smallestSize = 30;
    Left(Tmp("Sub", card, Texts::Get("V2_GoSub", "A one-time pack for new dealers"), 28,
             {0.75f, 0.79f, 0.9f, 1}, kit.Body()),
         40, 158, 560, 36);
    timerText = &AddTimer(kit, {40, 104});
    AddRows(card, kit, picture, name);

    SceneObject& buy = AddBuyButton(kit, {.fill = Gold, .position = {320, -251}, .size = {560, 76}}).Object();
    auto* row = buy.Add<HorizontalLayout>();
    row->spacing = 12;
    row->alignment = Alignment::Center;
    row->controlsWidth = row->controlsHeight = true;
    Picture& gem = ShopV2::Img("Gem", buy, kit.Gem(), White);
    gem.keepsAspect = true;
    gem.Object().Add<LayoutElement>()->preferredSize = Vec2(46);
    priceText = &Tmp("Price", buy, "", 56, Navy, *kit.bebas);
    priceText->Object().Add<LayoutElement>()->preferredSize.y = 60;
    Label& old =
        Tmp("Old", buy, Utils::FormatPrice(PriceFull, false), 32, {0.47f, 0.35f, 0.16f, 1}, *kit.bebas);
    old.Object().Add<LayoutElement>()->preferredSize.y = 36;
    StrikeThrough(old);
    oldPrice = &old.Object();

    Picture& star = ShopV2::Img("Discount", card, StarSprite(), {0.9f, 0.16f, 0.31f, 1});
    ShopV2::Center(star.Area(), {34, -212}, Vec2(104));
    star.Object().SetLocalRotation(Space::FromEuler({0, 0, -14}));
    constexpr int32_t Percent = 100 - (200 * PriceDiscounted / PriceFull + 1) / 2;
    Tmp("Text", star.Object(), fmt::format("-{}%", Percent), 34, White, *kit.bebas);
    discountStar = &star.Object();

    Ribbon(card, kit, {0, 313}, 600, Texts::Get("V2_GoTitle", "GRAND OPENING"));
    AddClose({652, 307});
    return true;
}
