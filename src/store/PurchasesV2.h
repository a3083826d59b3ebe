// What the second economy sells for real money. Whoever sells asks here for product, price and purchase;
// every order that the store confirms ends in Grant.
#pragma once

#include "engine/core/Event.h"
#include "startup/Analytics/EconReason.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace PurchasesV2 {

inline constexpr std::string_view Prefix = "com.quillstone.brassmeadow.v2_";

inline constexpr std::string_view Coins1 = "com.quillstone.brassmeadow.v2_cash_pack_1";
inline constexpr std::string_view Coins2 = "com.quillstone.brassmeadow.v2_cash_pack_2";
inline constexpr std::string_view Coins3 = "com.quillstone.brassmeadow.v2_cash_pack_3";
inline constexpr std::string_view Coins4 = "com.quillstone.brassmeadow.v2_cash_pack_4";
inline constexpr std::string_view Gems1 = "com.quillstone.brassmeadow.v2_gem_pack_1";
inline constexpr std::string_view Gems2 = "com.quillstone.brassmeadow.v2_gem_pack_2";
inline constexpr std::string_view Gems3 = "com.quillstone.brassmeadow.v2_gem_pack_3";
inline constexpr std::string_view Gems4 = "com.quillstone.brassmeadow.v2_gem_pack_4";
inline constexpr std::string_view Gems5 = "com.quillstone.brassmeadow.v2_gem_pack_5";
inline constexpr std::string_view RemoveAds = "com.quillstone.brassmeadow.v2_remove_ads";
inline constexpr std::string_view WelcomePack = "com.quillstone.brassmeadow.v2_welcome_pack";
inline constexpr std::string_view ShowroomBundle = "com.quillstone.brassmeadow.v2_showroom_bundle";
inline constexpr std::string_view DoubleDeal = "com.quillstone.brassmeadow.v2_double_deal";
inline constexpr std::string_view GarageBundle = "com.quillstone.brassmeadow.v2_garage_bundle";
inline constexpr std::string_view PremiumBundle = "com.quillstone.brassmeadow.v2_premium_bundle";
inline constexpr std::string_view CityPass = "com.quillstone.brassmeadow.v2_city_pass";
inline constexpr std::string_view BillFree = "com.quillstone.brassmeadow.v2_bill_free";
inline constexpr std::string_view Seller = "com.quillstone.brassmeadow.v2_hire_sales_rep";
inline constexpr std::string_view Washer = "com.quillstone.brassmeadow.v2_hire_detailer";
inline constexpr std::string_view Driver = "com.quillstone.brassmeadow.v2_hire_tow_driver";
inline constexpr std::string_view AllWorkers = "com.quillstone.brassmeadow.v2_hire_full_crew";
inline constexpr std::string_view VoucherBoxSmall = "com.quillstone.brassmeadow.v2_voucher_box_small";
inline constexpr std::string_view VoucherBoxLarge = "com.quillstone.brassmeadow.v2_voucher_box_large";
inline constexpr std::string_view PaintKitSmall = "com.quillstone.brassmeadow.v2_paint_kit_small";
inline constexpr std::string_view PaintKitLarge = "com.quillstone.brassmeadow.v2_paint_kit_large";
inline constexpr std::string_view RepairKit = "com.quillstone.brassmeadow.v2_repair_kit";
inline constexpr std::string_view RepairKitLarge = "com.quillstone.brassmeadow.v2_repair_kit_large";
inline constexpr std::string_view Deal1 = "com.quillstone.brassmeadow.v2_deal_of_day_1";
inline constexpr std::string_view Deal2 = "com.quillstone.brassmeadow.v2_deal_of_day_2";
inline constexpr std::string_view Deal3 = "com.quillstone.brassmeadow.v2_deal_of_day_3";
inline constexpr std::string_view Deal4 = "com.quillstone.brassmeadow.v2_deal_of_day_4";
inline constexpr std::string_view Deal5 = "com.quillstone.brassmeadow.v2_deal_of_day_5";
inline constexpr std::string_view Deal6 = "com.quillstone.brassmeadow.v2_deal_of_day_6";
inline constexpr std::string_view Brothers1 = "com.quillstone.brassmeadow.v2_brothers_deal_1";
inline constexpr std::string_view Brothers2 = "com.quillstone.brassmeadow.v2_brothers_deal_2";
inline constexpr std::string_view Brothers3 = "com.quillstone.brassmeadow.v2_brothers_deal_3";

struct Pack {
    std::string_view id;
    int32_t amount = 0; // twice that for the first purchase
};
extern const std::vector<Pack> PackCoins, PackGems;
int32_t AmountOf(std::string_view pack);
bool IsFirstPurchase(std::string_view pack);

// Cars with something on top, once in a player's life.
struct Bundle {
    std::string_view id;
    const char *title, *titleTerm;
    const char *tag, *tagTerm; // may be none
    std::vector<std::string_view> cars;
    int32_t gems = 0, coins = 0;
    bool noAds = false; // as its card says; it's so for whoever buys anything
};
extern const std::vector<Bundle> Bundles;
const Bundle* BundleOf(std::string_view id);
bool Owned(std::string_view id);

void Ensure(); // its products can be bought

bool Available(std::string_view id);
std::string Price(std::string_view id); // in the player's currency; empty while it isn't available
void Buy(std::string_view id, std::string_view source = {});

void Grant(std::string_view id);            // only for orders that the store confirms
void Car(std::string_view modelId);         // the same one all day
int32_t CarWorth(std::string_view modelId); // in the condition in which it comes today
Event<std::string>& Granted();              // the product that the player has got

bool NoBillsForever();

}
