// The test store: it asks first, and hands over once.
#include "packages/store/StoreService.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "packages/services/Service.h"
#include "packages/store/StoreButton.h"
#include "packages/store/StoreCheckout.h"
#include "play/Play.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

namespace {

class TestStore : public testing::Test {
protected:
    using Answer = StoreCheckout::Answer;
    using Reason = StoreService::FailureReason;

    TestStore() { Open(); }
    ~TestStore() override { StoreService::StartAnew(); }

    void Open() // as a new launch does
    {
        StoreService::StartAnew();
        for (const char* product : {"gem1", "v2_bill_free"}) {
            if (SceneObject* earlier = Find::Object(product))
                earlier->Destroy();
            StoreButton* button = SceneObject::Create(product)->Add<StoreButton>();
            button->productId = product;
            button->onOrderConfirmed.Add(button, [this] {
                Prefs::SetInt("Goods", Prefs::GetInt("Goods") + 1);
                ++handedOver;
                if (!isBroken)
                    StoreService::CountAsGiven();
            });
            button->onPurchaseFailed.Add(button,
                                         [this](const std::string&, int32_t reason, const std::string&) {
                                             failures.push_back(Reason(reason));
                                         });
        }
        play.RunFor(0.5f);
    }
    void Buy(const char* product, Answer answer = Answer::Buy)
    {
        StoreService::Purchase(product);
        play.RunFor(0.2f);
        if (const auto checkout = Find::First<StoreCheckout>())
            checkout->Close(int32_t(answer));
        play.RunFor(0.2f);
    }

    Play play{"Street"};
    int handedOver = 0;
    bool isBroken = false; // whoever hands over throws
    std::vector<Reason> failures;
};

}

TEST_F(TestStore, SellsWhatThePlayerAgreesToPay)
{
    Buy("gem1", Answer::Cancel);
    Buy("gem1", Answer::Decline);
    Buy("nothing");
    EXPECT_EQ(handedOver, 0);
    EXPECT_EQ(failures, (std::vector{Reason::UserCancelled, Reason::PaymentDeclined}));
    Service::SetAnswer("store.buy", {.outcome = Service::Outcome::Silence});
    Buy("gem1");
    Service::ForgetAnswers();
    Buy("gem1");
    Buy("gem1");
    Buy("v2_bill_free");
    EXPECT_EQ(handedOver, 3);
    Buy("v2_bill_free");
    EXPECT_EQ(failures.back(), Reason::DuplicateTransaction) << "it is bought for good";
    StoreService::Restore();
    EXPECT_EQ(handedOver, 4);
    EXPECT_TRUE(StoreService::Find("v2_bill_free")->isRestored);
}

TEST_F(TestStore, GivesWholeOrdersAndEachOnce)
{
    isBroken = true;
    Buy("gem1");
    EXPECT_EQ(handedOver, 1);
    EXPECT_EQ(Prefs::GetInt("Goods"), 0) << "half an order is in the save";
    isBroken = false;
    StoreService::Close(); // both wait behind a loading screen
    Buy("v2_bill_free");
    EXPECT_EQ(Prefs::GetInt("Goods"), 0);
    Service::SetAnswer("store.confirm", {.outcome = Service::Outcome::Silence});
    StoreService::Open();
    EXPECT_EQ(Prefs::GetInt("Goods"), 2);
    Service::ForgetAnswers();
    for (int launches = 0; launches < 2; ++launches) {
        Open();
        EXPECT_EQ(Prefs::GetInt("Goods"), 2) << "the store didn't hear of it, and they came again";
    }
}

// The real thing: a first purchase counts double, and is there once, whenever the game dies.
TEST(KilledPurchase, IsNeitherLostNorDoubled)
{
    std::string name = std::filesystem::temp_directory_path() / "purchase-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    const auto launch = [&folder](const std::function<void(Play&)>& part) {
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Street", {}, false, folder);
            play.RunFor(0.5f);
            part(play);
            _exit(testing::Test::HasFailure());
        }));
    };
    launch([](Play& play) {
        StoreService::Purchase("gem1");
        play.RunFor(0.2f);
        Find::First<StoreCheckout>()->Close(int32_t(StoreCheckout::Answer::Buy));
        _exit(0); // paid, and nothing given
    });
    for (int launches = 0; launches < 2; ++launches)
        launch([](Play&) { EXPECT_EQ(Prefs::GetInt("Gems"), 500); });
    std::filesystem::remove_all(folder);
}
