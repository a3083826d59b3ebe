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
#include <fstream>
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
        for (const char* product : {"gem1", "propack"}) {
            if (SceneObject* earlier = Find::Object(product))
                earlier->Destroy();
            StoreButton* button = SceneObject::Create(product)->Add<StoreButton>();
            button->productId = product;
            button->onOrderConfirmed.Add(button, [this] { ++handedOver; });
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
    Buy("gem1");
    Buy("gem1");
    Buy("propack");
    EXPECT_EQ(handedOver, 3);
    Buy("propack");
    EXPECT_EQ(failures.back(), Reason::DuplicateTransaction) << "it is bought for good";
    StoreService::Restore();
    EXPECT_EQ(handedOver, 4);
    EXPECT_TRUE(StoreService::Find("propack")->isRestored);
}

TEST_F(TestStore, HandsOverAgainWhatWasNotConfirmed)
{
    Service::SetAnswer("store.confirm", {.outcome = Service::Outcome::Silence});
    Buy("gem1");
    EXPECT_EQ(handedOver, 1);
    const std::string order = StoreService::Find("gem1")->transactionId;
    Service::ForgetAnswers();
    Open();
    EXPECT_EQ(handedOver, 2);
    EXPECT_EQ(StoreService::Find("gem1")->transactionId, order) << "or it would count as another purchase";
    Open();
    EXPECT_EQ(handedOver, 2);
}

TEST(KilledPurchase, IsNeitherLostNorDoubled)
{
    std::string name = std::filesystem::temp_directory_path() / "purchase-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    const auto launch = [&folder](const std::function<void(Play&)>& part, bool isKilledMeanwhile) {
        return Play::InOwnProcess([&] {
            Play play("Street", {}, false, folder);
            StoreButton* button = SceneObject::Create("Gems")->Add<StoreButton>();
            button->productId = "gem1";
            button->onOrderConfirmed.Add([isKilledMeanwhile] {
                Prefs::SetInt("Gems", Prefs::GetInt("Gems") + 250);
                if (isKilledMeanwhile)
                    _exit(0);
            });
            play.RunFor(0.5f);
            part(play);
            _exit(testing::Test::HasFailure());
        });
    };
    EXPECT_TRUE(launch(
        [](Play& play) {
            StoreService::Purchase("gem1");
            play.RunFor(0.2f);
            Find::First<StoreCheckout>()->Close(int32_t(StoreCheckout::Answer::Buy));
            ADD_FAILURE() << "it was to be killed";
        },
        true));
    EXPECT_TRUE(launch(
        [&folder](Play&) {
            EXPECT_EQ(Prefs::GetInt("Gems"), 250);
            // Killed once more, before the store has heard of it.
            std::ofstream(folder / "store.txt") << "gem1 " << Prefs::GetText("store_receipt") << " 0\n";
        },
        false));
    EXPECT_TRUE(launch([](Play&) { EXPECT_EQ(Prefs::GetInt("Gems"), 250); }, false));
    std::filesystem::remove_all(folder);
}
