// A shop for things that cost real money elsewhere. No store is connected, so an ordinary game sells nothing:
// it says so, and hands nothing over. The test store takes no money either, but gives all the same. What it
// has sold is in store.txt beside the save, and an order that nobody has taken comes again, in any game.
//
// Goods and their receipt reach the save together, and only then an order counts as taken: whenever the game
// is killed, what is missing comes later, and nothing comes twice.
//
// Its products are in assets/records/StoreCatalogue.xml.
#pragma once

#include "engine/core/ValueTypes.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class StoreButton;

enum class ProductKind : int32_t { Consumable, NonConsumable, Subscription, Other };
ENUM_NAMES(ProductKind, {"Consumable", ProductKind::Consumable},
           {"NonConsumable", ProductKind::NonConsumable}, {"Subscription", ProductKind::Subscription},
           {"Other", ProductKind::Other});

struct StoreProduct {
    std::string id; // without the prefix, in the catalogue alone
    ProductKind kind = ProductKind::Consumable;
    std::string title, description;
    float price = 0;

    std::string transactionId; // of the order that was handed over last
    bool isRestored = false;
};

namespace StoreService {

inline const std::string ProductPrefix = "com.quillstone.brassmeadow.";

enum class FailureReason : int32_t {
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
    StoreNotConnected,
    OrderRefused
};
const char* NameOf(FailureReason reason);

void UseTestStore(bool isUsed); // before the game starts
bool IsConnected();             // to any store

void Start(); // by the first button that sells something
bool IsInitialized();

std::string FullId(std::string_view id);       // with the prefix, as reports name it
const StoreProduct* Find(std::string_view id); // with or without the prefix; none before it has started
bool IsAvailable(std::string_view id);

struct Price {
    double amount = 0;
    std::string currency; // empty, with no amount, where the store can't tell
};
Price PriceOf(std::string_view id);
std::string PriceText(std::string_view id); // as players read it; empty where the store can't tell

// The outcome comes to the button that asked, or to another that sells the product.
void Purchase(std::string_view id, StoreButton* by = nullptr);
void Restore(); // all that was bought for good, once more

// By whoever hands an order over, as the last step. Without it, so also when a step throws, nothing of what
// was given stays in the save, and the order comes again when the shop is next opened.
void CountAsGiven();

// While nobody can take them, orders wait.
void Close();
void Open();

void Register(StoreButton& button);
void StartAnew(); // for tests, as in a new launch

}
