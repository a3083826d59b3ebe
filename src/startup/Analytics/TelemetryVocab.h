// The words that reports use, so that one kind of event always says the same.
#pragma once

namespace TelemetryVocab {

namespace Currency {
// These are pointers to literals, which live as long as the program, so they may be kept without a
// copy. Comparing two of them with == compares addresses and not letters; turn one side into a
// std::string_view first.
inline constexpr const char* Coins = "coins";
inline constexpr const char* Gems = "gems";
inline constexpr const char* Capacity = "capacity";
// Each kind of voucher is a currency of its own, while PayMethod has the one word "voucher" for
// them all. The pay method alone therefore does not tell which kind was used.
inline constexpr const char* VoucherRepair = "voucher_repair";
inline constexpr const char* VoucherPaint = "voucher_paint";
inline constexpr const char* VoucherWash = "voucher_wash";
inline constexpr const char* WheelToken = "wheel_token";
}

namespace Flow {
// As a value this is the opposite of "sink". The same word is also the name of a field in
// purchase_start and iap_failed, so a search for it has to tell names from values.
inline constexpr const char* Source = "source";
inline constexpr const char* Sink = "sink";
}

namespace PayMethod {
inline constexpr const char* Coins = "coins";
inline constexpr const char* Gems = "gems";
// "free_pass" and "free" are two methods. A filter for words that begin with "free" catches both.
inline constexpr const char* FreePass = "free_pass";
inline constexpr const char* RewardedAd = "rewarded_ad";
inline constexpr const char* Free = "free";
inline constexpr const char* Voucher = "voucher";
inline constexpr const char* Worker = "worker";
}

namespace CarSource {
// Several of these words stand in other lists too: "junkyard" and "auction" in Feature,
// "daily_reward" and "spin_wheel" in Category and Placement, "grand_opening" in Offer. The word
// alone does not say which list it came from; the field must.
inline constexpr const char* StreetSeller = "street_seller";
inline constexpr const char* Junkyard = "junkyard";
inline constexpr const char* Online = "online";
inline constexpr const char* Auction = "auction";
inline constexpr const char* DailyReward = "daily_reward";
inline constexpr const char* SpinWheel = "spin_wheel";
inline constexpr const char* IapPack = "iap_pack";
inline constexpr const char* SealedCar = "sealed_car";
inline constexpr const char* GrandOpening = "grand_opening";
inline constexpr const char* Laptop = "laptop";
}

namespace Discount {
// A word of its own and not an empty text, so a report can say outright that there was no
// discount. Recovery does the same.
inline constexpr const char* None = "none";
inline constexpr const char* Gems = "gems";
inline constexpr const char* Ad = "ad";
}

namespace SaleChannel {
inline constexpr const char* Client = "client";
inline constexpr const char* Seller = "seller";
// The same text as AdStage::Request, which belongs to another matter. Changing one does not change
// the other.
inline constexpr const char* Request = "request";
}

namespace Service {
inline constexpr const char* Repair = "repair";
// Washing has two words here, but Placement has just "wash" in its names, as in "svc_wash".
// Placement names for washing can't be made by putting a prefix before one of these two.
inline constexpr const char* WashAuto = "wash_auto";
inline constexpr const char* WashSelf = "wash_self";
inline constexpr const char* Refuel = "refuel";
inline constexpr const char* Detailing = "detailing";
inline constexpr const char* Paint = "paint";
inline constexpr const char* Print = "print";
inline constexpr const char* Inspection = "inspection";
inline constexpr const char* Tow = "tow";
inline constexpr const char* TowRent = "tow_rent";
inline constexpr const char* Tuning = "tuning";
inline constexpr const char* TouchUp = "touch_up";
inline constexpr const char* Rust = "rust";
inline constexpr const char* Negotiation = "negotiation";
// The underscore at the end is part of the text, as a service word is meant to follow directly:
// "instant_" and "repair" give "instant_repair", which is also the text of
// Placement::InstantRepair.
inline constexpr const char* InstantPrefix = "instant_";
// Joined in the same way: "teleport_" and "refuel" give "teleport_refuel", the text of
// Placement::TeleportRefuel.
inline constexpr const char* TeleportPrefix = "teleport_";
}

namespace DoorResult {
inline constexpr const char* Opened = "opened";
// Both refusals begin with "blocked_", so a filter on that beginning counts them together, and a
// new reason spelled likewise would be counted with them.
inline constexpr const char* BlockedTaxes = "blocked_taxes";
inline constexpr const char* BlockedDark = "blocked_dark";
inline constexpr const char* MovedOutNight = "moved_out_night";
}

namespace DoorTrigger {
// BuyerOutcome says "night" where this list says "nightfall". The two are different texts and do
// not match each other in a comparison.
inline constexpr const char* Nightfall = "nightfall";
inline constexpr const char* Door = "door";
inline constexpr const char* Load = "load";
inline constexpr const char* Listing = "listing";
}

namespace BuyerOutcome {
inline constexpr const char* Timeout = "timeout";
inline constexpr const char* ChatClosed = "chat_closed";
inline constexpr const char* Delisted = "delisted";
inline constexpr const char* Night = "night";
}

namespace AdStage {
inline constexpr const char* Request = "request";
inline constexpr const char* NotReady = "not_ready";
inline constexpr const char* Shown = "shown";
// AdFormat::Rewarded has the same text. There it names a kind of ad, here a point that an ad has
// reached, so a count of "rewarded" must also name the field.
inline constexpr const char* Rewarded = "rewarded";
inline constexpr const char* ClosedNoReward = "closed_no_reward";
inline constexpr const char* ShowFailed = "show_failed";
}

namespace AdStack {
inline constexpr const char* AdMob = "admob";
inline constexpr const char* Max = "max";
}

namespace AdFormat {
inline constexpr const char* Interstitial = "interstitial";
// A format, not a result: an ad of this format can still end in AdStage::ClosedNoReward.
inline constexpr const char* Rewarded = "rewarded";
}

namespace InterstitialResult {
inline constexpr const char* Shown = "shown";
inline constexpr const char* Cooldown = "cooldown";
// AdStage uses "not_ready" and this list "not_loaded". "shown" and "show_failed" are spelled alike
// in both.
inline constexpr const char* NotLoaded = "not_loaded";
inline constexpr const char* ShowFailed = "show_failed";
// The three words from here on share the beginning "blocked_". "cooldown" does not have it, so a
// filter on that beginning leaves the cooldown out.
inline constexpr const char* BlockedSegment = "blocked_segment";
// "removeads" is written without an underscore between its two words. Filters have to spell it so,
// and another spelling would split the reports into two series.
inline constexpr const char* BlockedRemoveAds = "blocked_removeads";
inline constexpr const char* BlockedTutorial = "blocked_tutorial";
}

namespace StoreSource {
// A word given to Telemetry::StoreOpen as the source is sent with store_open and again with a
// later iap_purchase, unless an offer is shown in between.
inline constexpr const char* InsufficientCoins = "insufficient_coins";
inline constexpr const char* InsufficientGems = "insufficient_gems";
inline constexpr const char* HudButton = "hud_button";
inline constexpr const char* SessionStart = "session_start";
inline constexpr const char* AfterNaming = "after_naming";
inline constexpr const char* OfferChain = "offer_chain";
inline constexpr const char* TutorialEnd = "tutorial_end";
// StoreOpened writes the same text as a literal of its own when no source was set. A change here
// has to be made there as well.
inline constexpr const char* Other = "other";
}

namespace StoreTab {
// Telemetry::StoreOpened takes the tab as plain text and sends it unchanged. Nothing compares it
// with this list, so a misspelled tab would go into the reports as it is.
inline constexpr const char* Coins = "coins";
inline constexpr const char* Gems = "gems";
inline constexpr const char* Free = "free";
inline constexpr const char* Bundles = "bundles";
inline constexpr const char* Vouchers = "vouchers";
inline constexpr const char* Perks = "perks";
}

namespace OfferTrigger {
// Four words are the same as in StoreSource: "session_start", "after_naming", "offer_chain" and
// "tutorial_end". There they tell why the store was opened, here why an offer was shown.
inline constexpr const char* SessionStart = "session_start";
inline constexpr const char* AfterNaming = "after_naming";
// One word for any shortage, where StoreSource tells "insufficient_coins" from
// "insufficient_gems". To compare the two lists, those two have to be added up first.
inline constexpr const char* InsufficientFunds = "insufficient_funds";
inline constexpr const char* OfferChain = "offer_chain";
inline constexpr const char* TutorialEnd = "tutorial_end";
inline constexpr const char* Menu = "menu";
inline constexpr const char* AfterSale = "after_sale";
inline constexpr const char* SellerLeft = "seller_left";
inline constexpr const char* AuctionLost = "auction_lost";
}

namespace Offer {
// A word that is passed to Telemetry::OfferShown as the offer id is also the key of its count of
// showings and the end of the product id whose price is looked up. Changing the text therefore
// changes more than a label.
inline constexpr const char* StarterPack = "starterpack";
// The text differs from the name: look for "specialoffer" in the reports, not for "firstpack".
inline constexpr const char* FirstPack = "specialoffer";
inline constexpr const char* ProPack = "propack";
inline constexpr const char* ExoticPack = "exoticpack";
inline constexpr const char* ContextCoins = "context_coins";
inline constexpr const char* ContextGems = "context_gems";
inline constexpr const char* GrandOpening = "grand_opening";
inline constexpr const char* DealOfDay = "deal_of_day";
inline constexpr const char* WorkshopDeals = "workshop_deals";
inline constexpr const char* BrothersDeal = "brothers_deal";
}

namespace IapFailReason {
// IapFailed passes its reason on without comparing it with this list, so the caller has to choose
// the word.
inline constexpr const char* Cancelled = "cancelled";
inline constexpr const char* PaymentDeclined = "payment_declined";
inline constexpr const char* Duplicate = "duplicate";
inline constexpr const char* Unavailable = "unavailable";
inline constexpr const char* Other = "other";
}

namespace Feature {
// "drift" and "drag" are also words of MinigameMode, "junkyard" and "auction" of CarSource, and
// "banner" of Building and Category.
inline constexpr const char* TuningGarage = "tuning_garage";
inline constexpr const char* Junkyard = "junkyard";
inline constexpr const char* Drift = "drift";
inline constexpr const char* Auction = "auction";
inline constexpr const char* Drag = "drag";
inline constexpr const char* ParkingSpot = "parking_spot";
inline constexpr const char* Banner = "banner";
inline constexpr const char* Radio = "radio";
inline constexpr const char* PressureWasher = "pressure_washer";
inline constexpr const char* TowTruck = "tow_truck";
}

namespace UnlockMethod {
inline constexpr const char* Level = "level";
inline constexpr const char* Gems = "gems";
// The plural stands here alone. Discount, MinigameEntry and Recovery say "ad", and PayMethod says
// "rewarded_ad", so a search for all that was paid by watching needs all three spellings.
inline constexpr const char* Ads = "ads";
inline constexpr const char* Coins = "coins";
inline constexpr const char* RemoteConfig = "remote_config";
}

namespace Building {
inline constexpr const char* Dealership = "dealership";
inline constexpr const char* House = "house";
// "banner" is also a word of Feature and of Category, where it stands beside "building" as a
// category of its own.
inline constexpr const char* Banner = "banner";
}

namespace OnboardingStep {
inline constexpr const char* TermsAccepted = "terms_accepted";
inline constexpr const char* GameplayLoaded = "gameplay_loaded";
inline constexpr const char* NamePopupShown = "name_popup_shown";
// The two words below begin with this one. A filter for exactly this text leaves them out, while
// one on the beginning counts all three.
inline constexpr const char* DealershipNamed = "dealership_named";
inline constexpr const char* DealershipNamedAuto = "dealership_named_auto";
inline constexpr const char* DealershipNamedDefault = "dealership_named_default";
inline constexpr const char* YardCleaned = "yard_cleaned";
}

namespace MinigameMode {
inline constexpr const char* Drag = "drag";
inline constexpr const char* Drift = "drift";
// "drag" and "drift" are Feature words as well; "speedway" is found only here and inside
// Placement::SpeedwayEntry.
inline constexpr const char* Speedway = "speedway";
}

namespace MinigameEntry {
inline constexpr const char* Coins = "coins";
// PayMethod calls it "rewarded_ad", so the entry can't be passed on as a pay method without
// translating it.
inline constexpr const char* Ad = "ad";
inline constexpr const char* Free = "free";
}

namespace MinigameResult {
inline constexpr const char* Win = "win";
inline constexpr const char* Lose = "lose";
inline constexpr const char* Blowout = "blowout";
inline constexpr const char* Quit = "quit";
}

namespace Recovery {
inline constexpr const char* Coins = "coins";
inline constexpr const char* Ad = "ad";
// As in Discount, a word and not an empty text.
inline constexpr const char* None = "none";
}

namespace Category {
inline constexpr const char* CarPurchase = "car_purchase";
inline constexpr const char* CarSale = "car_sale";
// One word for services together; which service it was is the matter of the Service list.
// "tuning", "inspection" and "negotiation" are nevertheless categories of their own besides.
inline constexpr const char* Service = "service";
inline constexpr const char* Instant = "instant";
inline constexpr const char* Tuning = "tuning";
inline constexpr const char* Cosmetic = "cosmetic";
inline constexpr const char* Parking = "parking";
inline constexpr const char* Building = "building";
inline constexpr const char* Banner = "banner";
inline constexpr const char* Tax = "tax";
inline constexpr const char* Unlock = "unlock";
inline constexpr const char* Teleport = "teleport";
inline constexpr const char* Minigame = "minigame";
inline constexpr const char* Mission = "mission";
inline constexpr const char* LevelUp = "level_up";
inline constexpr const char* DailyReward = "daily_reward";
inline constexpr const char* Ladder = "ladder";
inline constexpr const char* SpinWheel = "spin_wheel";
inline constexpr const char* PassiveIncome = "passive_income";
// Not to be mixed up with "banner" above, which is the beginning of this text: a filter on that
// beginning adds both together.
inline constexpr const char* BannerIncome = "banner_income";
inline constexpr const char* Cleanup = "cleanup";
inline constexpr const char* Salary = "salary";
inline constexpr const char* Charity = "charity";
inline constexpr const char* CarBonus = "car_bonus";
inline constexpr const char* SkillReward = "skill_reward";
inline constexpr const char* Iap = "iap";
inline constexpr const char* Offer = "offer";
inline constexpr const char* Negotiation = "negotiation";
inline constexpr const char* Inspection = "inspection";
inline constexpr const char* Food = "food";
inline constexpr const char* Furniture = "furniture";
inline constexpr const char* Seed = "seed";
inline constexpr const char* RemoteConfig = "remote_config";
inline constexpr const char* Other = "other";
}

namespace Placement {
// The beginning of a word groups the placements: "svc_", "instant_", "teleport_", "unlock_" and
// "int_". A new one that keeps to its group is found by the same filters.
inline constexpr const char* SvcRepair = "svc_repair";
inline constexpr const char* SvcWash = "svc_wash";
inline constexpr const char* SvcRefuel = "svc_refuel";
inline constexpr const char* SvcDetailing = "svc_detailing";
inline constexpr const char* SvcTow = "svc_tow";
inline constexpr const char* SvcTowRent = "svc_tow_rent";
inline constexpr const char* SvcInspection = "svc_inspection";
inline constexpr const char* SvcNegotiation = "svc_negotiation";
inline constexpr const char* InstantRepair = "instant_repair";
inline constexpr const char* InstantTuning = "instant_tuning";
inline constexpr const char* InstantPaint = "instant_paint";
inline constexpr const char* InstantWash = "instant_wash";
inline constexpr const char* TeleportRepair = "teleport_repair";
inline constexpr const char* TeleportWash = "teleport_wash";
inline constexpr const char* TeleportRefuel = "teleport_refuel";
inline constexpr const char* TeleportCar = "teleport_car";
inline constexpr const char* BusTicket = "bus_ticket";
inline constexpr const char* SellPlus10 = "sell_plus10";
inline constexpr const char* BuyMinus10 = "buy_minus10";
inline constexpr const char* ProposePrice = "propose_price";
inline constexpr const char* RequestExtend = "request_extend";
inline constexpr const char* SealedDiscount = "sealed_discount";
inline constexpr const char* LaptopDiscount = "laptop_discount";
inline constexpr const char* TaxHalve = "tax_halve";
// Here and in "radio_unlock" the word "unlock" stands at the end, so a filter on the beginning
// "unlock_" finds neither of them.
inline constexpr const char* ParkingUnlock = "parking_unlock";
inline constexpr const char* UnlockJunkyard = "unlock_junkyard";
inline constexpr const char* UnlockAuction = "unlock_auction";
inline constexpr const char* UnlockDrift = "unlock_drift";
inline constexpr const char* UnlockDrag = "unlock_drag";
inline constexpr const char* RadioUnlock = "radio_unlock";
inline constexpr const char* DragEntry = "drag_entry";
inline constexpr const char* SpeedwayEntry = "speedway_entry";
inline constexpr const char* MarketRefresh = "market_refresh";
inline constexpr const char* CosmeticPart = "cosmetic_part";
inline constexpr const char* Hunger = "hunger";
inline constexpr const char* ShopFreePass = "shop_free_pass";
inline constexpr const char* LadderCoins = "ladder_coins";
inline constexpr const char* LadderGems = "ladder_gems";
inline constexpr const char* DailyReward = "daily_reward";
// This list says "unknown" where StoreSource, IapFailReason and Category say "other".
inline constexpr const char* Unknown = "unknown";
inline constexpr const char* SpinWheel = "spin_wheel";
inline constexpr const char* IntSleep = "int_sleep";
inline constexpr const char* IntFood = "int_food";
inline constexpr const char* IntCarBought = "int_car_bought";
inline constexpr const char* IntCarSold = "int_car_sold";
inline constexpr const char* IntBus = "int_bus";
inline constexpr const char* IntDrift = "int_drift";
inline constexpr const char* IntPause = "int_pause";
inline constexpr const char* IntMinigame = "int_minigame";
}

}
