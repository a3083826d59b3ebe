// Buying a car from somebody in the street: the talk, the bargain, the purchase and the key.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/FPSArms.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "startup/Ads/AdsManager.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarPlate.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "trading/CarCard.h"
#include "trading/CarSellerScript.h"
#include "trading/ChanceDial.h"
#include "trading/ChatControl.h"
#include "trading/DamageMarkers.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationPill.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <utility>

using namespace Hearthforge;

namespace {

// The player stands two metres before a seller, whose car has damage 2 and costs 10,000.
class Purchase : public testing::Test {
protected:
    static constexpr int32_t Asked = 10000;

    void Begin(const Play::Save& save, int32_t places = 6)
    {
        Play::Save whole{{"Money", 36000}, {"Gems", 50}, {"PlayerLevel", 3}};
        whole.insert(whole.end(), save.begin(), save.end());
        play.emplace("TestGround", whole);
        Find::Object("Canvas")->Destroy();
        Content::Template("hud")->Instantiate();
        showroom = SceneObject::Create("Showroom")->Add<ShowroomParkingSpots>();
        seller = PutSeller(2);
        play->RunFor(0.2f);
        showroom->UnlockedParkingNbr = places;
        panel = GameCanvas::Instance->Panel_CarSeller->GetBelow<PanelStatsChat>(true);
    }

    CarSellerScript* PutSeller(float ahead)
    {
        const SceneObject& player = HeroPlayerScript::Instance->Object();
        SceneObject* person =
            Content::Template("CarSeller0")
                ->Instantiate(player.Position() + player.Forward() * ahead, player.Rotation());
        SellerCarSpawn* spot = person->Get<SellerCarSpawn>();
        spot->StopAllRoutines();
        if (spot->car_container)
            spot->car_container->Destroy();
        car = Content::Template("car12")->Instantiate(person->Position() + player.Right() * 4.0f,
                                                      Quat(1, 0, 0, 0));
        car->Get<Body>()->SetKinematic(true); // or it rolls into the way
        spot->car_container = car;
        info = car->Get<CarInfoRandomizer>();
        info->damage = 2;
        info->dirty = 1;
        info->paintAndRust = 2;
        info->carFuel = 80;
        info->carMileage = 20000;
        info->carNormalPrice = Asked;
        info->carRealPriceGold = Asked;
        return person->Get<CarSellerScript>();
    }

    void GiveV2State()
    {
        info->hasV2State = true;
        info->v2Max = 24000;
    }

    ChatControl& Chat() const { return *panel->Chat->Get<ChatControl>(); }

    void TalkUntilOptions()
    {
        seller->Talk();
        ASSERT_TRUE(play->WaitUntil([this] { return Chat().step == ChatControl::Step::OptionsShown; }, 3));
        play->RunFor(1); // he reads them
    }

    std::optional<Play> play;
    ShowroomParkingSpots* showroom = nullptr;
    CarSellerScript* seller = nullptr;
    SceneObject* car = nullptr;
    CarInfoRandomizer* info = nullptr;
    PanelStatsChat* panel = nullptr;
};

}

TEST_F(Purchase, IsMadeOnceAtTheAgreedPrice)
{
    Begin({{"drivername", "PETE"}});
    EXPECT_TRUE(ItemScript::SellerOf(*car));
    info->carRealPriceGold = 9000;
    info->carHasBeenInspected = true;
    TalkUntilOptions();
    EXPECT_EQ(panel->deal.askingPrice, Asked);
    ASSERT_TRUE(play->Press("showPanelPreBargain"));
    EXPECT_EQ(panel->BargainSlider->Min(), 7650);
    panel->BargainSlider->SetValue(7650);
    EXPECT_EQ(panel->BargainChances->text->Text(), "0%");
    EXPECT_FALSE(play->Press("SaveBargainPrice")) << "ten gems for nothing";
    panel->BargainSlider->SetValue(Asked);
    EXPECT_FALSE(play->Press("CheckEnoughGemsForProposePrice")) << "he asks no more";
    panel->BargainSlider->SetValue(9600);
    EXPECT_EQ(panel->BargainYourOffer->Text(), "9.600");
    EXPECT_EQ(panel->ProposePriceGems, 0); // 83%, which is as good as certain
    ASSERT_TRUE(play->Press("SaveBargainPrice"));
    ASSERT_TRUE(play->WaitUntil([this] { return Chat().step == ChatControl::Step::OptionsShown; }, 2));
    ASSERT_EQ(panel->deal.askingPrice, 9600);

    ASSERT_TRUE(play->Press("BuyCar"));
    panel->BuyCar(); // a second press, or the reward of an advert that comes late
    EXPECT_EQ(Prefs::GetInt("Money"), 26400);
    EXPECT_EQ(Prefs::GetInt("Experience"), 9);
    EXPECT_EQ(OwnedCars::Ids(), std::vector<std::string>{"car12_1"});
    const OwnedCar record("car12_1");
    EXPECT_EQ(record.Get(CarKeys::InitialBuyPrice), 9600);
    EXPECT_EQ(record.Get(CarKeys::DamageWhenBought), 2);
    EXPECT_EQ(record.Get(CarKeys::Mileage), 20000);
    EXPECT_EQ(record.Get(CarKeys::IsInspected), 1);
    EXPECT_NEAR(record.Get(CarKeys::PositionX), car->Position().x, 0.1f) << "where a restart finds it";
    EXPECT_TRUE(info->isPurchased);
    EXPECT_FALSE(ItemScript::SellerOf(*car)) << "he still sells it";
    EXPECT_EQ(car->GetBelow<CarPlate>(true)->CarPlatetxt->Text(), "PETE");

    const SceneObject& player = HeroPlayerScript::Instance->Object();
    const Vec3 place = player.Position();
    play->HoldStick({0, -1});
    play->RunFor(1);
    play->HoldStick({0, 0});
    EXPECT_LT(glm::distance(player.Position(), place), 0.1f) << "nobody walks behind a popup";
    EXPECT_FALSE(panel->Object().IsActive());
    EXPECT_TRUE(GameCanvas::Instance->CarPurchasedPopup->IsActive());
    EXPECT_FALSE(KeyHandover::Busy());
    GameCanvas::Instance->CarPurchasedPopup->SetActive(false);
    EXPECT_TRUE(KeyHandover::Busy());
    EXPECT_TRUE(FirstPersonController::Instance->movementLocked);
    play->SetFrame(1.0f / 144); // the seller's last steps are tiny
    EXPECT_TRUE(play->WaitUntil([] { return !KeyHandover::Busy(); }, 6));
    EXPECT_FALSE(FirstPersonController::Instance->movementLocked);
}

TEST_F(Purchase, CostsNoMoreThanTheSellerAsksByNow)
{
    Begin({});
    TalkUntilOptions();
    const auto hasAnswered = [this] { return Chat().step == ChatControl::Step::OptionsShown; };
    Chat().StartOfferSequence(8600, 8500, 0);
    ASSERT_TRUE(play->WaitUntil(hasAnswered, 2));
    const int32_t asked = panel->deal.askingPrice;
    ASSERT_LT(asked, Asked) << "he comes down after a refusal";
    panel->OpenBargain();
    EXPECT_EQ(panel->BargainSlider->Value(), asked) << "from there the player goes on";
    EXPECT_EQ(panel->BargainChances->text->Text(), "100%");
    panel->BargainPopupHide();
    Chat().StartOfferSequence(Asked, 8500, 0);
    ASSERT_TRUE(play->WaitUntil(hasAnswered, 2));
    EXPECT_EQ(panel->deal.askingPrice, asked);
    EXPECT_FALSE(Chat().BargainBtn->IsActive());
}

TEST_F(Purchase, ChangesNothingWithoutMoneyOrRoom)
{
    Begin({{"Money", Asked - 1}}, 1);
    TalkUntilOptions();
    panel->BuyCar();
    Prefs::SetInt("Money", Asked);
    OwnedCars::Add({.carId = 3});
    play->RunFor(0.1f);
    panel->BuyCar();
    EXPECT_EQ(Prefs::GetInt("Money"), Asked);
    EXPECT_EQ(OwnedCars::Ids().size(), 1u);
    EXPECT_FALSE(info->isPurchased);

    showroom->UnlockedParkingNbr = 2;
    panel->BuyCar();
    EXPECT_EQ(Prefs::GetInt("Money"), 0);
    EXPECT_EQ(OwnedCars::Ids().size(), 2u);
}

TEST_F(Purchase, TakesAPassForASureDealBeforeGems)
{
    Begin({{"FreeNegociations", 1}});
    TalkUntilOptions();
    ASSERT_TRUE(play->Press("showPanelPreBargain"));
    panel->BargainSlider->SetValue(9000);
    EXPECT_TRUE(panel->GuaranteedPass->IsActive());
    ASSERT_TRUE(play->Press("CheckEnoughGemsForProposePrice"));
    EXPECT_EQ(Prefs::GetInt("FreeNegociations"), 0);
    EXPECT_EQ(Prefs::GetInt("Gems"), 50);
    ASSERT_TRUE(play->WaitUntil([this] { return Chat().step == ChatControl::Step::OptionsShown; }, 2));
    EXPECT_EQ(panel->deal.askingPrice, 9000);
}

class UnpayableOffer : public Purchase, public testing::WithParamInterface<const char*> {};

TEST_P(UnpayableOffer, TakesNeitherPassNorGems)
{
    const std::string economy = GetParam();
    Begin({{"EconomyVariant", economy},
           {"Day", 10},
           {"v2_tut_step", 11},
           {"Money", 8000},
           {"FreeNegociations", 1}});
    if (economy == "v2")
        GiveV2State();
    TalkUntilOptions();
    ASSERT_EQ(panel->IsV2Car(), economy == "v2");
    panel->OpenBargain();
    panel->BargainSlider->SetValue(8900);
    ASSERT_GT(panel->ProposePriceGems, 0);
    panel->CheckEnoughGemsForProposePrice();
    panel->SaveBargainPrice();
    EXPECT_EQ(Prefs::GetInt("FreeNegociations"), 1);
    EXPECT_EQ(Prefs::GetInt("Gems"), 50);
    EXPECT_TRUE(panel->BargainPopup->IsActive()) << "he can name less";
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, UnpayableOffer, testing::Values("v1", "v2"));

TEST_F(Purchase, CostsATenthLessForOneAdvert)
{
    Begin({{"Money", 1}});
    AdsManager::Instance().InitAds();
    play->RunFor(2);
    TalkUntilOptions();
    ASSERT_TRUE(play->Press("ReduceBuyPriceRewarded"));
    play->RunFor(6);
    play->PressKey(Key::Escape);
    play->RunFor(1);
    const int32_t lowered = panel->deal.askingPrice;
    EXPECT_NEAR(lowered, Asked * 0.9f, 1);
    EXPECT_FALSE(play->Press("ReduceBuyPriceRewarded")) << "or he had any car for nothing";

    GameCanvas::Instance->HideIapPopup();
    play->RunFor(0.5f);
    GameCanvas::Instance->Hide_Panel_CarSale(); // to fetch the money
    TalkUntilOptions();
    EXPECT_EQ(panel->deal.askingPrice, lowered);
    EXPECT_FALSE(play->Press("ReduceBuyPriceRewarded"));
    Chat().StartOfferSequence(1, Asked, 0);
    play->RunFor(2);
    EXPECT_EQ(panel->deal.askingPrice, lowered) << "a refusal doesn't take it back";
}

TEST_F(Purchase, EndsWithTheCarThatLeaves)
{
    Begin({});
    TalkUntilOptions();
    car->Destroy();
    play->RunFor(0.1f);
    EXPECT_FALSE(panel->Object().IsActive());
    EXPECT_FALSE(GameCanvas::Instance->isPaused);
}

TEST_F(Purchase, LeavesTheNameOfTheCarFreeOfMessages)
{
    Begin({});
    TalkUntilOptions();
    GameCanvas::Instance->Show_Warning_Not("A message that is far too long for the room in the middle", true);
    play->RunFor(1);
    const NotificationPill& pill = *Find::All<NotificationPill>().front();
    ASSERT_TRUE(pill.body->Object().IsActive());
    EXPECT_GT(pill.body->WorldCorners()[0].y, panel->card->CarTitleTop->Area().WorldCorners()[1].y);
}

TEST_F(Purchase, IsLeftStepByStepWithEscape)
{
    Begin({});
    TalkUntilOptions();
    const auto escape = [this] {
        Input::FeedKey(Key::Escape, true);
        play->RunFor(0.1f);
        Input::FeedKey(Key::Escape, false);
    };
    ASSERT_TRUE(play->Press("showPanelPreBargain"));
    escape();
    EXPECT_FALSE(panel->BargainPopup->IsActive());
    EXPECT_TRUE(panel->Object().IsActive());
    escape();
    EXPECT_FALSE(panel->Object().IsActive());
}

TEST_F(Purchase, ShowsWhereACarIsDented)
{
    Begin({});
    DamageMarkers* markers = panel->Object().GetBelow<DamageMarkers>(true);
    for (const auto& [damage, dents] :
         {std::pair{0, 0}, {1, 1}, {2, 2}, {6, 10}, {7, 15}, {10, 15}, {11, 0}}) {
        markers->ShowDamage(damage);
        EXPECT_EQ(std::ranges::count_if(markers->AllDamages,
                                        [](const auto& marker) { return marker->IsActiveItself(); }),
                  dents)
            << damage;
    }
}

TEST_F(Purchase, DetailsAreThoseOfTheSelectedCar)
{
    Begin({});
    SceneObject* own = Content::Template("car3")->Instantiate(Vec3(30, 0, 0), Quat(1, 0, 0, 0));
    own->Get<CarInfoRandomizer>()->isPurchased = true;
    GameCanvas::Instance->CurrentCarSeller = &seller->Object(); // as after a purchase there
    GameCanvas::Instance->CurrentSelectedCar = own;
    GameCanvas::Instance->Show_Panel_CarInfo();
    EXPECT_EQ(panel->currentCar, own);
    EXPECT_FALSE(panel->Chat->IsActive());
}

TEST_F(Purchase, KeepsAnAgreedPriceForTheDay)
{
    Begin({{"EconomyVariant", "v2"}, {"Day", 10}, {"v2_tut_step", 16}});
    ASSERT_TRUE(Texts::SetLanguage("German"));
    GiveV2State();
    TalkUntilOptions();
    panel->OpenBargain();
    panel->BargainSlider->SetValue(9500);
    panel->CheckEnoughGemsForProposePrice(); // gems make it certain
    panel->CheckEnoughGemsForProposePrice(); // and are taken once
    EXPECT_EQ(Prefs::GetInt("Gems"), 50 - 24);
    const SellerCarSpawn& spot = *seller->Get<SellerCarSpawn>();
    EXPECT_TRUE(spot.V2PriceLocked()) << "or a crash took the gems for nothing";
    GameCanvas::Instance->Hide_Panel_CarSale(); // before he has answered

    TalkUntilOptions();
    EXPECT_EQ(panel->deal.askingPrice, 9500);
    EXPECT_FALSE(Chat().BargainBtn->IsActive());
    EXPECT_TRUE(panel->BuyBtnDiscount->IsActive());
    EXPECT_EQ(panel->BuyBtnDiscount->GetBelow<Label>()->Text(), "Kauf mit -5%");
    panel->BuyCar();
    EXPECT_EQ(Prefs::GetInt("Money"), 36000 - 9500);
    EXPECT_TRUE(Prefs::Has("v2_state_car12_1"));
}

TEST_F(Purchase, BringsTheCarAsCleanAsItWasOffered)
{
    Begin({{"EconomyVariant", "v2"}, {"Day", 10}, {"v2_tut_step", 16}});
    GiveV2State();
    info->v2State.dirt = 0.3; // days ago, when it was put up for sale
    TalkUntilOptions();
    panel->BuyCar();
    ASSERT_TRUE(info->isPurchased);
    EXPECT_NEAR(info->v2State.dirt, 0.3, 0.01);
    info->v2DirtAtMinute -= 60;
    info->RefreshV2Value();
    EXPECT_NEAR(info->v2State.dirt, 0.342, 0.01) << "it gathers dust from then on";
}

TEST_F(Purchase, TakesNoGemsForACertainYesToANewcomer)
{
    Begin({{"EconomyVariant", "v2"}, {"Day", 0}, {"v2_tut_step", 4}});
    GiveV2State();
    TalkUntilOptions();
    panel->OpenBargain();
    panel->BargainSlider->SetValue(panel->BargainSlider->Min());
    EXPECT_EQ(panel->BargainChances->text->Text(), "100%");
    ASSERT_TRUE(play->Press("SaveBargainPrice"));
    EXPECT_EQ(Prefs::GetInt("Gems"), 50);
}

TEST_F(Purchase, KeepsAPriceThatGemsHaveBoughtInTheFirstEconomy)
{
    Begin({});
    TalkUntilOptions();
    Chat().StartOfferSequence(1, Asked, 0);
    play->RunFor(6);
    const int32_t lowered = panel->deal.askingPrice; // he refuses, but comes down a little
    EXPECT_LT(lowered, Asked);
    GameCanvas::Instance->Hide_Panel_CarSale();
    TalkUntilOptions(); // as after an inspection
    EXPECT_EQ(panel->deal.askingPrice, lowered);

    panel->OpenBargain();
    panel->BargainSlider->SetValue(9000);
    panel->CheckEnoughGemsForProposePrice();
    EXPECT_LT(Prefs::GetInt("Gems"), 50);
    GameCanvas::Instance->Hide_Panel_CarSale(); // before he has answered

    TalkUntilOptions();
    EXPECT_EQ(panel->deal.askingPrice, 9000);
    EXPECT_FALSE(Chat().BargainBtn->IsActive()) << "nor does he come down once more each time";
}

// Or whoever ends the game after each refusal tries for nothing until he is lucky.
TEST_F(Purchase, OwesNothingForAnOfferThatWasRefused)
{
    Begin({});
    for (const auto& [luck, isOwed] : {std::pair(0.999, false), std::pair(0.0, true)}) {
        TalkUntilOptions();
        panel->OpenBargain();
        panel->SetFromPercent(50);
        const int32_t gems = Prefs::GetInt("Gems");
        Random::Shared().Script({luck, luck, luck});
        panel->SaveBargainPrice();
        EXPECT_LT(Prefs::GetInt("Gems"), gems);
        EXPECT_EQ(Prefs::Has("PaidAheadGems"), isOwed) << luck;
        play->RunFor(6);
        GameCanvas::Instance->Hide_Panel_CarSale();
    }
}

TEST_F(Purchase, SellerLeavesAfterTooManyLowOffers)
{
    Begin({{"EconomyVariant", "v2"}, {"Day", 10}, {"v2_tut_step", 16}, {"Gems", 5000}});
    GiveV2State();
    TalkUntilOptions();
    const Ref<SceneObject> left = car;
    for (int refusal = 1; refusal <= 3; ++refusal) {
        ASSERT_TRUE(left);
        panel->OpenBargain();
        panel->SetFromPercent(0);
        Random::Shared().Script({0.999});
        panel->SaveBargainPrice();
        play->RunFor(1);
    }
    EXPECT_FALSE(left);
    EXPECT_FALSE(seller->Object().IsActive());
    EXPECT_FALSE(panel->Object().IsActive());
}

namespace {

// The player on an empty road, whoever hands him a key ahead of him.
class KeyOfACar : public Purchase {
protected:
    void Begin()
    {
        Purchase::Begin({});
        seller->Object().Destroy();
    }

    CarSellerScript* PutSeller(float ahead)
    {
        HeroPlayerScript::Instance->Object().SetPositionAndRotation({-14, 0.1f, -40}, Space::Yaw(0));
        CameraScript::Instance->SetYawPitch(0, 0);
        return Purchase::PutSeller(ahead);
    }

    static bool PlayerIsFree()
    {
        return !KeyHandover::Busy() && !FirstPersonController::Instance->movementLocked &&
               !FPSArms::Instance->Busy();
    }
    static bool KeyIsSeen() { return KeyHandover::Instance()->key->IsActive(); }
};

}

TEST_F(KeyOfACar, IsBroughtNoFartherThanSevenMetres)
{
    Begin();
    for (const auto& [away, isBrought] : {std::pair{1.1f, true}, {8.0f, true}, {8.2f, false}}) {
        seller = PutSeller(away);
        play->RunFor(0.1f);
        KeyHandover::Give(seller);
        EXPECT_EQ(play->WaitUntil(KeyIsSeen, 10), isBrought) << away;
        EXPECT_TRUE(play->WaitUntil(PlayerIsFree, 10)) << away;
        seller->Object().Destroy();
    }
}

TEST_F(KeyOfACar, LetsThePlayerGoWhenItsSellerIsGone)
{
    Begin();
    for (const float after : {0.0f, 0.2f, 1.0f, 1.5f, 2.0f}) {
        seller = PutSeller(1.5f);
        play->RunFor(0.1f);
        KeyHandover::Give(seller);
        play->RunFor(after);
        seller->Object().Destroy();
        EXPECT_TRUE(play->WaitUntil(PlayerIsFree, 3)) << after;
        EXPECT_FALSE(KeyIsSeen()) << after;
    }
}

TEST_F(KeyOfACar, SendsTheSellerHomeWhenNobodyLooks)
{
    Begin();
    seller = PutSeller(4);
    play->RunFor(0.1f);
    const Vec3 home = seller->Object().Position();
    seller->hasSoldCar = info->isPurchased = true;
    const Ref<SellerCarSpawn> place = seller->Get<SellerCarSpawn>();
    car->SetPosition(home + Vec3(0, 0, 12)); // it has left
    KeyHandover::Give(seller);
    CarSellerScript* other = PutSeller(5);
    KeyHandover::Give(other); // one at a time
    EXPECT_FALSE(other->Object().IsActive());

    ASSERT_TRUE(play->WaitUntil(PlayerIsFree, 12));
    play->RunFor(1);
    EXPECT_TRUE(seller->Object().IsActive());
    EXPECT_LT(glm::distance(seller->Object().Position(), HeroPlayerScript::Instance->Object().Position()),
              1.3f);
    EXPECT_TRUE(KeyHandover::Ignores(*seller->Get<BoxCollider>()));
    place->ReleaseBoughtCar();
    EXPECT_TRUE(place->car_container);
    CameraScript::Instance->SetYawPitch(180, 0);
    play->RunFor(1.5f);
    EXPECT_FALSE(seller->Object().IsActive());
    EXPECT_LT(glm::distance(seller->Object().Position(), home), 0.01f);
    place->ReleaseBoughtCar();
    EXPECT_FALSE(place->car_container);
}
