#include "store/DealOfDayV2.h"

#include "economy/CarCatalogV2.h"
#include "economy/SeededRandom.h"
#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "meta/TutorialV2.h"
#include "packages/store/StoreService.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/cars/CarsInfo.h"
#include "store/OfferTime.h"
#include "store/OfferUiV2.h"
#include "store/PurchasesV2.h"
#include "store/ShopV2.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>

KIND(DealOfDayV2, OfferPopupV2) {}

using Hearthforge::AdvancedGameManager;

const std::vector<DealOfDayV2::Deal> DealOfDayV2::Deals{
    {PurchasesV2::Deal1, {"bolton_thunder", "calder_scoop_van", "arden_summit"}, 5600, 600},
    {PurchasesV2::Deal2, {"rossano_ciclone", "brennwald_hummel"}, 8000, 800},
    {PurchasesV2::Deal3, {"kessler_714", "trailhound_ridgeback"}, 16000, 1100},
    {PurchasesV2::Deal4, {"pemberton_talonwing", "kessler_820_spyder"}, 16000, 2000},
    {PurchasesV2::Deal5, {"calder_halberd_classic", "valmont_aquilon"}, 16000, 2000},
    {PurchasesV2::Deal6, {"toroveda_tempesta"}, 160000, 6000}};
Ref<DealOfDayV2> DealOfDayV2::instance;

static constexpr Stored<int32_t> FirstDay{"v2_deal_first_day"};
static constexpr Stored<int32_t> SeenDay{"v2_deal_seen_day", -1};
static constexpr StoredText Buys{"v2_deal_buys"};           // of one day: "20000|2"
static constexpr std::string_view PickKey = "v2_deal_pick"; // what is being bought: the product, "|", the car

// --- which one ---------------------------------------------------------------------------------------------

int32_t DealOfDayV2::Today()
{
    return int32_t(OfferTime::Now() / OfferTime::Day);
}

const DealOfDayV2::Deal& DealOfDayV2::TodaysDeal()
{
    const int32_t count = int32_t(Deals.size()), passed = FirstDay.Exists() ? Today() - FirstDay.Get() : 0;
    return Deals[size_t((passed % count + count) % count)];
}

int32_t DealOfDayV2::BoughtToday()
{
    int32_t day = 0, count = 0;
    char rest = 0;
    const bool isRead = std::sscanf(Buys.Get().c_str(), "%d|%d%c", &day, &count, &rest) == 2;
    return isRead && day == Today() ? count : 0;
}

std::string_view DealOfDayV2::PickCar(const Deal& deal)
{
    Economy::SeededRandom random(
        Economy::MarketV2::Seed(EconomyService::SaveId(), Today(), "deal" + fmt::to_string(BoughtToday())));
    return deal.cars.size() == 1 ? deal.cars[0]
                                 : deal.cars[size_t(random.Range(0, int32_t(deal.cars.size()) - 1))];
}

bool DealOfDayV2::Eligible()
{
    return EconomyService::IsV2() && !TutorialV2::Active() && SeenDay.Get() != Today() &&
           BoughtToday() < MaxPerDay;
}

bool DealOfDayV2::IsDeal(std::string_view id)
{
    return std::ranges::count(Deals, id, &Deal::id) > 0;
}

// --- offering it -------------------------------------------------------------------------------------------

void DealOfDayV2::AtSessionStart()
{
    if (!Eligible() || !StoreService::IsConnected())
        return;
    if (!FirstDay.Exists())
        FirstDay.Set(Today());
    if (instance)
        instance->Object().Destroy();
    instance = Create<DealOfDayV2>("DealOfDayV2");
    if (!instance)
        return;
    const Deal& deal = TodaysDeal();
    if (instance->Build(deal, PickCar(deal)))
        PopupQueue::Show(&instance->Object());
    else
        instance->Object().Destroy();
}

void DealOfDayV2::OnShown()
{
    SeenDay.Set(Today());
    Prefs::Save();
}

void DealOfDayV2::Buy()
{
    Prefs::SetText(PickKey, fmt::format("{}|{}", product, car));
    Prefs::Save();
    PurchasesV2::Buy(product, "deal_of_day");
}

void DealOfDayV2::Grant(std::string_view id, const EconReason& reason)
{
    const auto deal = std::ranges::find(Deals, id, &Deal::id);
    if (deal == Deals.end())
        return;
    const auto picked = std::ranges::find_if(deal->cars, [id](std::string_view model) {
        return Prefs::GetText(PickKey) == fmt::format("{}|{}", id, model);
    });
    const std::string_view model = picked != deal->cars.end() ? *picked : PickCar(*deal);
    Prefs::Delete(PickKey);
    PurchasesV2::Car(model);
    AdvancedGameManager::Get(CollactableType::Money, deal->coins, reason);
    AdvancedGameManager::Get(CollactableType::Gems, deal->gems, reason);
    Buys.Set(fmt::format("{}|{}", Today(), BoughtToday() + 1));
}

// --- its popup ---------------------------------------------------------------------------------------------

bool DealOfDayV2::Build(const Deal& deal, std::string_view modelId)
{
    using namespace OfferUiV2;
    constexpr Color GemBlue{0.51f, 0.84f, 1, 1}, Muted{0.75f, 0.79f, 0.9f, 1};
    constexpr RowStyle Rows{{0.03f, 0.06f, 0.17f, 0.97f}, {0.27f, 0.47f, 0.78f, 0.9f}, Muted};

    const Kit kit = Take();
    const Economy::CarModelDefV2* model = Economy::CarCatalogV2::FindById(EconomyService::Catalog(), modelId);
    if (!kit.Ok() || !model || !Hearthforge::CarsInfo::instance)
        return false;
    product = deal.id;
    car = modelId;
    const SpritePtr picture = Hearthforge::CarsInfo::PictureOf(model->ourCarId);
    const std::string name = NamesV2::Car(model->ourCarId);

    SceneObject& card = BuildCard(
        kit,
        {.size = {1320, 590}, .y = -20, .frame = {0.35f, 0.78f, 1, 1}, .inside = {0.07f, 0.16f, 0.4f, 1}});
    AddRays({0.55f, 0.82f, 1, 0.15f}, {-330, 5});
    AddCar(kit, {-330, 20}, picture, {500, 290});
    if (const SpritePtr tier =
            Sprites::Named("CarTierIco/carTierIco" + std::string(Economy::TiersV2::Letter(model->tier)))) {
        Picture& shield = ShopV2::Img("Tier", card, tier, White);
        shield.keepsAspect = true;
        ShopV2::Center(shield.Area(), {-540, 185}, Vec2(76));
    }
    Label& title = Tmp("CarName", card, name, 52, White, *kit.bebas);
    title.smallestSize = 32;
    ShopV2::Center(title.Area(), {-330, -181}, {580, 60});
    const std::string worth = Texts::Fill(Texts::Get("V2_DealWorth", "Worth {0}"),
                                          Utils::FormatPrice(PurchasesV2::CarWorth(modelId), false));
    ShopV2::Center(Tmp("Worth", card, worth, 26, Muted, kit.Body()).Area(), {-330, -228}, {560, 34});

    const auto counted = [](const char* term, const char* english, int32_t amount) {
        return Texts::Fill(Texts::Get(term, english), Utils::FormatPrice(amount, false));
    };
    const RowContent contents[]{{picture, 92, Texts::Get("V2_DealCarRow", "THE CAR"), White, name},
                                {kit.Coin(), 56, counted("V2_GoCoinsRow", "+{0} COINS", deal.coins), Gold,
                                 Texts::Get("V2_GoCoinsSub", "straight to your balance")},
                                {kit.Gem(), 54, counted("V2_DealGemsRow", "+{0} GEMS", deal.gems), GemBlue,
                                 Texts::Get("V2_DealGemsSub", "for speed-ups and more")}};
    float y = 167;
    for (const RowContent& content : contents) {
        Row(card, kit, {40, y}, {560, 84}, content, Rows);
        y -= 100;
    }
    AddPrice(kit,
             {.fill = {0.33f, 0.76f, 0.4f, 1}, .text = White, .position = {320, -217}, .size = {560, 80}});
    Ribbon(card, kit, {0, 297}, 600, Texts::Get("V2_DealTitle", "DEAL OF THE DAY"));
    AddClose({652, 287});
    return true;
}
