// What the store gives for what its buttons show, in both economies, and the offers and free things around
// it.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "packages/services/Service.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreCheckout.h"
#include "packages/store/StoreService.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "startup/Ads/QorSegmentation.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"
#include "state/VouchersV2.h"
#include "state/cars/CarInfoRandomizer.h"
#include "store/BrothersDealV2.h"
#include "store/ContextOfferV2.h"
#include "store/DailyReward.h"
#include "store/DealOfDayV2.h"
#include "store/FreeLadder.h"
#include "store/GrandOpeningV2.h"
#include "store/IapsPopup.h"
#include "store/PurchasesV2.h"
#include "store/VoucherDealsV2.h"
#include "ui/panels/PopupQueue.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <unistd.h>

using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;

namespace {

constexpr double Day = 24 * 3600;

struct Owned {
    int32_t coins, gems, cars, vouchers;
    bool operator==(const Owned&) const = default;
};

Owned Now()
{
    int32_t vouchers = 0;
    for (const auto kind : {VouchersV2::Kind::Repair, VouchersV2::Kind::Paint, VouchersV2::Kind::Wash})
        vouchers += VouchersV2::Count(kind);
    return {Prefs::GetInt("Money"), Prefs::GetInt("Gems"), PlayerStats::CarsInGarage(), vouchers};
}

Owned Gained(const Owned& before)
{
    const Owned now = Now();
    return {now.coins - before.coins, now.gems - before.gems, now.cars - before.cars,
            now.vouchers - before.vouchers};
}

void Agree(Play& play)
{
    ASSERT_TRUE(play.WaitUntil([] { return Find::First<StoreCheckout>() != nullptr; }, 1));
    Find::First<StoreCheckout>()->Close(int32_t(StoreCheckout::Answer::Buy));
    play.RunFor(0.3f);
}

// The offers of a morning, each closed by hand; how many there were.
int CloseOffers(Play& play)
{
    int count = 0;
    for (int tries = 0; tries < 8; ++tries) {
        for (OfferPopupV2* offer : Find::All<OfferPopupV2>())
            if (offer->Object().IsActive()) {
                offer->Close(true);
                ++count;
            }
        PanelHandle(PanelId::DailyRewardPopup).SetActive(false);
        play.RunFor(0.5f);
    }
    return count;
}

}

TEST(Store, GivesWhatTheSecondEconomySells)
{
    Play play("Gameplay", Experienced("v2", {{"PlayerLevel", 14},
                                             {"Experience", 300},
                                             {"HelpersHired", 1}, // or errands would pay for the first one...
                                             {"GarageCarIdCounter", 3}})); // ...and for the third car
    play.RunFor(1);
    CloseOffers(play);
    struct Case {
        std::string_view product;
        Owned gained, next; // when it is bought again; nothing new for what is had once
    };
    const Case cases[]{{PurchasesV2::Coins1, {64000, 0, 0, 0}, {32000, 0, 0, 0}},
                       {PurchasesV2::Gems2, {0, 4000, 0, 0}, {0, 2000, 0, 0}},
                       {PurchasesV2::DoubleDeal, {8000, 600, 2, 0}, {}},
                       {PurchasesV2::VoucherBoxLarge, {0, 0, 0, 325}, {0, 0, 0, 325}},
                       {PurchasesV2::Deal6, {160000, 6000, 1, 0}, {160000, 6000, 1, 0}},
                       {PurchasesV2::Brothers1, {8000, 600, 2, 68}, {8000, 600, 2, 68}}};
    for (const Case& each : cases)
        for (const Owned& gained : {each.gained, each.next}) {
            const Owned before = Now();
            PurchasesV2::Buy(each.product, "test");
            play.RunFor(0.2f);
            if (Find::First<StoreCheckout>())
                Agree(play);
            EXPECT_EQ(Gained(before), gained) << each.product;
            EXPECT_EQ(QorSegmentation::CurrentStatus(), QorSegmentation::Status::Gold) << "the next advert";
        }
    EXPECT_EQ(Prefs::GetInt("RemoveAds"), 1);
    EXPECT_TRUE(PurchasesV2::Owned(PurchasesV2::DoubleDeal));
}

// Every product of both economies: an ordinary game says that there is no store, the test store gives them.
TEST(Store, GivesNothingForNothingButInTheTestStore)
{
    for (const bool isConnected : {false, true})
        for (const char* economy : {"v1", "v2"})
            EXPECT_TRUE(Play::InOwnProcess([&] {
                Play play("Gameplay",
                          Experienced(economy, {{"v2_deal_seen_day", -1}, {"v2_vdeal_seen", -1}}));
                StoreService::UseTestStore(isConnected);
                play.RunFor(2);
                if (!isConnected)
                    EXPECT_EQ(CloseOffers(play), 0);
                GameCanvas::Instance->ShowIapPopup();
                play.RunFor(1);
                const Owned before = Now();
                const auto shelf =
                    Find::Object(economy == std::string_view("v1") ? "~PurchaseIaps" : "~PurchasesV2");
                ASSERT_TRUE(shelf);
                for (StoreButton* product : shelf->GetAllBelow<StoreButton>(true)) {
                    bool isGiven = false;
                    product->onPurchaseComplete.Add(product, [&](const std::string&) { isGiven = true; });
                    StoreService::Purchase(product->productId, product);
                    Agree(play);
                    EXPECT_EQ(isGiven, isConnected) << product->productId;
                    product->onPurchaseComplete.RemoveAllOf(product);
                }
                EXPECT_EQ(Now() == before, !isConnected);
                EXPECT_EQ(Prefs::GetInt("RemoveAds"), int32_t(isConnected));
                _exit(testing::Test::HasFailure());
            }));
}

TEST(Store, DoublesTheFirstPurchaseOfThePageThatIsOpen)
{
    Play play("Gameplay", Experienced("v1"));
    play.RunFor(1);
    CloseOffers(play);
    for (const int32_t expected : {20000, 20000, 10000}) {
        if (expected == 10000)
            play.Press("Close");
        play.RunFor(1);
        if (!GameCanvas::Instance->IapPopup.activeSelf())
            GameCanvas::Instance->ShowIapPopup();
        play.RunFor(1);
        const Owned before = Now();
        const SceneObject* card = GameCanvas::Instance->IapPopup.Load()->FindPath(
            "SafeArea/Panel/ContentPanel/CoinsPopupNew/Content/10000");
        play.Click(*card);
        Agree(play);
        EXPECT_EQ(Gained(before), (Owned{expected, 0, 0, 0}));
        play.Click(*Find::Object("Thanks")->FindPath("Plate/Go"));
        EXPECT_FALSE(Find::Object("Thanks")) << "its veil would lie over the store";
    }
}

// The car needs a place to stand: the order waits until the player comes into town.
TEST(Store, KeepsAnOrderWithACarForTheTown)
{
    std::string name = std::filesystem::temp_directory_path() / "order-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    for (const char* scene : {"MainMenuScene", "Gameplay"})
        EXPECT_TRUE(Play::InOwnProcess([&] {
            const bool isTown = scene == std::string_view("Gameplay");
            Play play(scene, isTown ? Play::Save() : Experienced("v2"), false, folder);
            play.RunFor(1);
            if (!isTown) {
                PurchasesV2::Buy(PurchasesV2::GarageBundle, "test");
                Agree(play);
            }
            EXPECT_EQ(Now(),
                      (Owned{90000 + (isTown ? 5600 : 0), 200 + (isTown ? 600 : 0), isTown ? 1 : 0, 0}));
            _exit(testing::Test::HasFailure());
        }));
    std::filesystem::remove_all(folder);
}

TEST(Store, ReportsWhatWasShownAndPressed)
{
    const Log::Capture log;
    Play play("Gameplay", Experienced("v1"));
    play.RunFor(2);
    GameCanvas::Instance->ShowIapPopup();
    play.RunFor(1);
    EXPECT_FALSE(log.Contains("offer_shown")) << "the store is no offer";
    play.Click(Find::First<StoreButton>()->Object());
    play.RunFor(0.5f);
    EXPECT_TRUE(log.Contains("purchase_start product_id=com.quillstone.brassmeadow.gold1"));
}

TEST(Store, OffersWhatIsMissing)
{
    using Offer = ContextOfferV2;
    EXPECT_EQ(Offer::PackFor(Offer::Packs, 12800).id, PurchasesV2::Coins1);
    EXPECT_EQ(Offer::PackFor(Offer::Packs, 12801).id, PurchasesV2::Coins2);
    EXPECT_EQ(Offer::PackFor(Offer::GemPacks, 10001).id, PurchasesV2::Gems5);
    EXPECT_FALSE(Offer::ShowCoins(0));

    Play play("Gameplay", Experienced("v2"));
    play.RunFor(1);
    CloseOffers(play);
    ASSERT_TRUE(Offer::ShowCoins(1350310)); // its pack has the longest numbers
    ASSERT_TRUE(Offer::ShowGems(1)) << "one is open";
    play.RunFor(0.5f);
    EXPECT_EQ(Find::All<Offer>().size(), 1u);
    for (Label* amount : Find::First<Offer>()->Object().FindBelow("Amount")->GetAllBelow<Label>())
        EXPECT_LE(amount->Layout().extent.x, amount->Area().Size().x) << amount->Text();
    const Owned before = Now();
    play.Click(*Find::First<Offer>()->Object().FindBelow("BuyBtn"));
    Agree(play);
    EXPECT_EQ(Gained(before), (Owned{11200000, 0, 0, 0}));
    play.RunFor(0.1f);
    EXPECT_FALSE(Find::First<Offer>()) << "it has done its work";
}

// Each comes once a start, none over another, and a clock that was set wrong lengthens nothing.
TEST(Store, OffersByTheDay)
{
    Play play(
        "Gameplay",
        Experienced("v2", {{"v2_grand_opening_bought", 0}, {"v2_deal_seen_day", -1}, {"v2_vdeal_seen", -1}}));
    play.RunFor(1);
    EXPECT_EQ(CloseOffers(play), 3) << "the opening, the deal of the day and the workshops'";
    EXPECT_EQ(GrandOpeningV2::SecondsLeft() / 3600, 23);
    const DealOfDayV2::Deal* first = &DealOfDayV2::TodaysDeal();
    const int32_t theme = VoucherDealsV2::PairIndex();
    Clock::MoveByHand(Day);
    EXPECT_EQ(&DealOfDayV2::TodaysDeal(), first + 1);
    EXPECT_EQ(VoucherDealsV2::PairIndex(), (theme + 1) % 3);
    EXPECT_EQ(GrandOpeningV2::SecondsLeft(), 0);

    Progress::SetLevel(14);
    BrothersDealV2::Trigger("after_sale", {}, 0);
    ASSERT_TRUE(BrothersDealV2::Active());
    Clock::MoveByHand(-10 * Day);
    EXPECT_EQ(BrothersDealV2::SecondsLeft(), Day) << "the clock was ahead when it began";
    Clock::MoveByHand(Day);
    EXPECT_FALSE(BrothersDealV2::Active()) << "it runs from then on";
    BrothersDealV2::Trigger("after_sale", {}, 0);
    EXPECT_FALSE(BrothersDealV2::Active()) << "he has been asked lately";
    Clock::MoveByHand(3 * Day);
    BrothersDealV2::Trigger("after_sale", {}, 0);
    EXPECT_TRUE(BrothersDealV2::Active());
    EXPECT_EQ(BrothersDealV2::CurrentPair()[0], "stellmark_regalia") << "the second pair";
}

TEST(Store, SaysWhatTheCarOfTheDayIsWorthAsItComes)
{
    Play play("Gameplay", Experienced("v2", {{"v2_deal_seen_day", -1}}));
    const auto isOffered = [] {
        const DealOfDayV2* offer = Find::First<DealOfDayV2>();
        return offer && offer->Object().IsActive();
    };
    ASSERT_TRUE(play.WaitUntil(isOffered, 5));
    std::string said = Find::First<DealOfDayV2>()->Object().FindBelow("Worth")->Get<Label>()->Text();
    std::erase_if(said, [](char c) { return c < '0' || c > '9'; });
    PurchasesV2::Buy(DealOfDayV2::TodaysDeal().id, "test");
    Agree(play);
    const auto cars = Find::All<CarInfoRandomizer>();
    EXPECT_TRUE(std::ranges::any_of(cars, [worth = std::stoi(said)](const CarInfoRandomizer* car) {
        return std::abs(car->carRealPriceGold - worth) <= worth / 1000; // it gathers dust meanwhile
    })) << said;
}

// Neither over a menu that opens nor over eyes that close.
TEST(Store, OffersWhenThePlayerHasAMoment)
{
    Play play("Gameplay", Experienced("v2"));
    play.RunFor(1);
    CloseOffers(play);
    Progress::SetLevel(14);
    const auto isOffered = [] {
        const BrothersDealV2* offer = Find::First<BrothersDealV2>();
        return offer && offer->Object().IsActive();
    };
    play.PressKey(Key::Escape);
    BrothersDealV2::Trigger("after_sale", {}, 0);
    play.RunFor(1);
    EXPECT_FALSE(isOffered());
    play.PressKey(Key::Escape);
    ASSERT_TRUE(play.WaitUntil(isOffered, 3));
    CloseOffers(play);

    Hearthforge::HeroPlayerScript::Instance->Sleep();
    BrothersDealV2::Open("after_sale");
    play.RunFor(1.5f);
    EXPECT_FALSE(isOffered());
    EXPECT_TRUE(play.WaitUntil(isOffered, 5));
}

// One step a day in the second economy, all within a day in the first; a step pays once.
TEST(Store, LeadsUpItsLadders)
{
    for (const char* economy : {"v1", "v2"})
        EXPECT_TRUE(Play::InOwnProcess([economy] {
            const bool isV2 = economy == std::string_view("v2");
            Play play("Gameplay", Experienced(economy));
            play.RunFor(1);
            CloseOffers(play);
            const Owned before = Now();
            const auto opensByItself = [&] {
                FreeItemsCounterDailyReward::Announce(PanelId::DailyRewardPopup);
                play.RunFor(1);
                const bool isOpen = PanelHandle(PanelId::DailyRewardPopup).activeSelf();
                CloseOffers(play);
                return isOpen;
            };
            EXPECT_EQ(opensByItself(), !isV2) << "there, nothing can be taken on the first day";
            for (int32_t day = 0; day < 10; ++day) {
                const int32_t reached = Prefs::GetInt("v2_daily_step");
                const PanelHandle popup = PanelId::DailyRewardPopup;
                popup.SetActive(true);
                play.RunFor(0.5f);
                for (LadderButton* step : Find::All<LadderButton>()) {
                    if (step->Get<Button>()->IsInteractable() && (!isV2 || step->FreeItemId == 0))
                        step->UserEarnedRewardCallback(); // an advert has been watched
                    step->DoubleRewardNow();
                    step->DoubleRewardNow();
                    play.RunFor(0.1f);
                }
                EXPECT_LE(Prefs::GetInt("v2_daily_step"), reached + 1) << "one step a day";
                popup.SetActive(false);
                play.RunFor(1.5f);
                // A clock that was ahead costs a day, no more, and so does a time that can't be read.
                if (day == 7)
                    Prefs::SetText("DailyFreeRewardCounter", "24.12.2026 05:00");
                else
                    Clock::MoveByHand(day == 4 ? 40 * Day : day == 5 ? -39 * Day : Day + 60);
            }
            EXPECT_EQ(opensByItself(), !isV2) << "there, all has been taken";
            EXPECT_EQ(Gained(before), isV2 ? (Owned{4000, 70, 1, 0}) : (Owned{8000, 280, 8, 0}));
            _exit(testing::Test::HasFailure());
        }));
}

// To whoever leaves the game open over night, too; and a clock that was a month ahead costs no month.
TEST(Store, GreetsANewDay)
{
    for (const char* economy : {"v1", "v2"})
        EXPECT_TRUE(Play::InOwnProcess([economy] {
            Play play("Gameplay", Experienced(economy));
            play.RunFor(1);
            CloseOffers(play);
            const auto isGreeted = [&] {
                const bool isOpen =
                    play.WaitUntil([] { return PanelHandle(PanelId::DailyRewardPopup).activeSelf(); }, 17);
                CloseOffers(play);
                return isOpen;
            };
            EXPECT_FALSE(isGreeted());
            for (const int32_t days : {1, 40, 1}) {
                Clock::MoveByHand(days * Day + 60);
                EXPECT_TRUE(isGreeted()) << economy;
                if (days == 40)
                    Clock::MoveByHand(-39 * Day);
                EXPECT_FALSE(isGreeted()) << "once is enough";
            }
            _exit(testing::Test::HasFailure());
        }));
}

// Two days of the ladders of coins and gems, every step of which pays once a day.
static void ClimbForTwoDays(const Play::Save& save, const std::string& folder, int32_t launch)
{
    Play play("Gameplay", save, false, folder);
    Clock::MoveByHand(launch * 2 * (Day + 60));
    Texts::SetLanguage(launch % 2 ? "German" : "English");
    play.RunFor(1);
    CloseOffers(play);
    const Owned before = Now();
    for (int32_t day = 0; day < 2; ++day) {
        const PanelHandle shop = PanelId::IapPopup;
        shop.SetActive(true);
        play.RunFor(0.5f);
        for (const char* page : {"ShowFreeItemsPopup", "ShowFreeGemsItemsPopup"}) {
            Play::Call(*Find::First<IapsPopup>(), page);
            play.RunFor(1);
            for (LadderStep* step : Find::All<LadderStep>()) {
                if (step->Get<Button>()->IsInteractable())
                    step->UserEarnedRewardCallback(); // an advert has been watched
                step->DoubleRewardNow();
            }
        }
        shop.SetActive(false);
        play.RunFor(1.5f);
        Clock::MoveByHand(Day + 60);
    }
    EXPECT_EQ(Gained(before), (Owned{16000, 80, 0, 0})) << "launch " << launch;
}

TEST(Store, GoesOnWithItsLaddersAfterEachStart)
{
    std::string folder = std::filesystem::temp_directory_path() / "ladders-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder.data()));
    for (int32_t launch = 0; launch < 5; ++launch) {
        const Play::Save save = launch == 0 ? Experienced("v1") : Play::Save();
        EXPECT_TRUE(Play::InOwnProcess([&] { ClimbForTwoDays(save, folder, launch); }));
    }
    std::filesystem::remove_all(folder);
}
