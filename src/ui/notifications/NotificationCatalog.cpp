/*
 * Finds the entry for a message by its text and gives the title to show for it. The exact texts of
 * the table and their translations go into one map, which is kept and made again after the
 * language has changed. A search asks that map first, and only then goes through the table for a
 * beginning or an ending that fits. The map and the callers hold pointers into the table, so its
 * entries must keep their addresses for as long as the game runs.
 */
#include "ui/notifications/NotificationCatalog.h"

#include "base/Unicode.h"
#include "engine/core/TextMap.h"
#include "engine/text/Texts.h"

using enum NotificationKind;

// The order counts. If two entries list the same exact text, the later one gets it; if a message
// fits the beginnings or endings of several, the first one does. Entries may share a term and
// differ in their icon: NOTIF_ALREADY_DONE is here four times, with fuel, wrench, sparkle and
// wash. The spelling of a text is a part of the match, so a correction made here alone would lose
// the messages that still come with the old spelling.
const std::vector<NotificationCatalog::Entry> NotificationCatalog::All{
    {"NOTIF_NO_CASH", "Not enough cash", Error, "coin", {"Insufficent Money!"}},
    {"NOTIF_NO_GEMS", "Not enough gems", Error, "gem", {"Insufficent Gems!", "Not enough gems!"}},
    {"NOTIF_NO_XP", "Not enough XP", Error, "star", {"Insufficent Experience!"}},
    {"NOTIF_CANT_SAVE",
     "The game can't be saved. Is the disk full?",
     Error,
     "warn",
     {"The game can't be saved!"}},
    {"NOTIF_SAVED_AGAIN", "Saved again", Ok, "check", {"The game is saved again!"}},
    {"NOTIF_PARKING_FULL",
     "Parking full",
     Error,
     "parking",
     {"Insufficent Parking Spots! Please Purchase More Parking Spots!", "No free parking spot for this car!",
      "No free parking spot for some of your cars!",
      "Please Sell the existing cars in your dealership, no more parking spots to buy!"}},
    {"NOTIF_SPOT_TAKEN", "Spot taken", Error, "parking", {"This parking spot is taken!"}},
    {"NOTIF_SPOT_LOCKED", "Spot locked", Error, "lock", {"This parking spot is locked!"}},
    {"NOTIF_LIFT_BUSY",
     "Lift is busy",
     Error,
     "wrench",
     {"The Lift Station is currently occupied! Please remove the current car first."}},
    {"NOTIF_PUMP_BUSY",
     "Pump is busy",
     Error,
     "fuel",
     {"The Gas Station is currently occupied! Please remove the current car from the gas station!"}},
    {"NOTIF_WASH_BUSY",
     "Car wash is busy",
     Error,
     "wash",
     {"The Automatic Car Wash is currently occupied! Please remove the current car first."}},
    {"NOTIF_TOO_EARLY", "Too early to sleep", Error, "bed", {"You can't go to bed before sunset!"}},
    {"NOTIF_ALREADY_OPEN", "Already open", Error, "store", {"Dealership Already Opened!"}},
    {"NOTIF_DEALERSHIP_CLOSED",
     "Dealership closed",
     Error,
     "store",
     {"Dealership Closed! You cannot sell cars for today!"}},
    {"NOTIF_PAY_TAXES",
     "Pay the taxes first",
     Error,
     "coin",
     {"Please Pay Your dealership taxes to open your dealership!"}},
    {"NOTIF_NEED_KEY", "Need the right key", Error, "key", {"It is locked. Need the right Key!"}},
    {"NOTIF_FINISH_TUTORIAL",
     "Finish the tutorial first",
     Error,
     "lock",
     {"Please finish the tutorial first to open the computer!",
      "Please Finish Tutorial to unlock new Parking Spots!"}},
    {"NOTIF_REACH_LEVEL3",
     "Reach level 3",
     Error,
     "star",
     {"Reach Level 3 to unlock the Advertising Banner!"}},
    {"NOTIF_BUY_CAR_FIRST", "Buy the car first", Error, "coin", {"carNotPurchased"}},
    {"NOTIF_WRONG_TOOL", "Pick the right tool", Error, "tool", {}, {}, {}, " Needed!"},
    {"NOTIF_ALREADY_DONE", "Already done", Info, "fuel", {"You Already refuelled this car!", "fuel4"}},
    {"NOTIF_ALREADY_DONE", "Already done", Info, "wrench", {"You Already Repaired this Car!"}},
    {"NOTIF_ALREADY_DONE", "Already done", Info, "sparkle", {"Car already polished!"}},
    {"NOTIF_ALREADY_DONE", "Already done", Info, "wash", {"carAlreadyClean", "carwasher4"}},
    {"NOTIF_CAR_BUSY",
     "Car is in service",
     Info,
     "clock",
     {"carUnderPaint", "carUnderTuning", "carUnderRepair", "carAutomaticWash"}},
    {"NOTIF_MAX_LEVEL", "Already max level", Info, "star", {"Advertising Banner is already at max level!"}},
    {"NOTIF_GO_SLEEP",
     "Go home and sleep",
     Night,
     "moon",
     {"Go Home and Sleep and come back tomorrow to open the dealership!",
      "The dealership closed for the night. Go home and sleep!",
      "Please go HOME and sleep so you can open the Dealership tomorrow!"}},
    {{}, {}, Night, "moon", {"Homeless_Sleeping"}},
    {"NOTIF_PARK_GREEN", "Park on the green spot", Hint, "spot", {"Please place the car on the green spot!"}},
    {"NOTIF_PARK_LIFT",
     "Park on the lift",
     Hint,
     "spot",
     {"Please Place the car on the Car Elevator spot!", "Please place the car on the Car Elevator spot!"}},
    {"NOTIF_PARK_WASH",
     "Park at the wash spot",
     Hint,
     "spot",
     {"Please place the car on the washing spot", "Please place the car on the Car Washing spot!",
      "carwasher1", "carwasher3"}},
    {"NOTIF_PARK_PAINT",
     "Park at the paint spot",
     Hint,
     "spot",
     {"Please place the car on the painting spot."}},
    {"NOTIF_PARK_AUTOWASH",
     "Drive into the car wash",
     Hint,
     "spot",
     {"Please place the car on the automatic wash spot."}},
    {"NOTIF_PARK_PUMP", "Park at the pump", Hint, "fuel", {"fuel1", "fuel3"}},
    {"NOTIF_PAY_FUEL",
     "Pay for the fuel",
     Hint,
     "coin",
     {"fuel2", "Please pay for the fuel at the payment terminal next to the Gas Station door!"}},
    {"NOTIF_PAY_WASH", "Pay at the wash terminal", Hint, "coin", {"carwasher2"}},
    {"NOTIF_BIN_BAG",
     "Bin the bag first",
     Hint,
     "bag",
     {"Throw the trash bag in the bin first!", "Throw the trash in the bin first!"}},
    {"NOTIF_OPEN_DOOR",
     "Open the dealership door",
     Hint,
     "store",
     {"Please Open The Door of the Dealership to sell this car!"}},
    {"NOTIF_BRING_CAR",
     "Bring it to the dealership",
     Hint,
     "car",
     {"Bring the car to your dealership to put it on sale!"}},
    {"NOTIF_TALK_MECHANIC",
     "Talk to the mechanic",
     Hint,
     "person",
     {"You can exit the car and go outside to speak with the Mechanic!",
      "You can exit the car and go speak with the Mechanic!"}},
    {"NOTIF_TALK_PAINTER", "Talk to the painter", Hint, "person", {"carPaintTechnician"}},
    {"NOTIF_TALK_DETAILER", "Talk to the detailer", Hint, "person", {"carDetailingTechnician"}},
    {"NOTIF_TALK_WASHER", "Talk to the wash attendant", Hint, "person", {"carAutomaticWashTechnician"}},
    {"NOTIF_GET_OUT_WASH",
     "Get out and wash it",
     Hint,
     "wash",
     {"You can exit the car and start washing your car!"}},
    {"NOTIF_GET_OUT_FUEL", "Get out and refuel", Hint, "fuel", {"You can exit the car and start refuelling"}},
    {"NOTIF_TAP_REFUEL",
     "Tap Interact to refuel",
     Hint,
     "fuel",
     {"Look at the car and tap Interact to refuel it!"}},
    {"NOTIF_POLISH_IT", "Look at the paint to polish it", Hint, "sparkle", {"carUnderDetailing"}},
    {"NOTIF_MISSION_YARD", "Clean the yard", Hint, "bag", {"Tutorial00"}},
    {"NOTIF_REPAIR_PAID", "Repair paid", Ok, "wrench", {"Succesfully paid for the car repair!"}},
    {"NOTIF_POLISH_PAID", "Polish paid", Ok, "sparkle", {"Succesfully paid for the car polishing!"}},
    {"NOTIF_PAINT_PAID", "Paint paid", Ok, "paint", {"Succesfully paid for the car paint!"}},
    {"NOTIF_TUNING_PAID", "Tuning paid", Ok, "wrench", {"Succesfully paid for the car Tuning!"}},
    {"NOTIF_WASH_PAID",
     "Car wash paid",
     Ok,
     "wash",
     {"Succesfully paid for the automatic wash!", "Succesfully purchased Car Washing Ticket!"}},
    {"NOTIF_FUEL_PAID", "Fuel paid", Ok, "fuel", {"Succesfully purchased Car Fuel!"}},
    {"NOTIF_INSPECTION", "Inspection ready", Ok, "search", {"Succesfully purchased Car Inspection!"}},
    {"NOTIF_NEGOTIATION", "Negotiation ready", Ok, "tag", {"Succesfully purchased Car Negociation!"}},
    {"NOTIF_TINT_APPLIED", "Window tint applied", Ok, "paint", {"Succesfully purchased new windows color!"}},
    {"NOTIF_PART_FITTED", "New part fitted", Ok, "wrench", {}, {}, "Succesfully applied new "},
    {"NOTIF_UPGRADED",
     "Upgraded",
     Ok,
     "star",
     {"Advertising Banner upgraded successfully!"},
     {},
     "Succesfully upgraded "},
    {"NOTIF_PRESSURE_WASHER",
     "Pressure washer bought",
     Ok,
     "wash",
     {"Succesfully purchased Pressure Washer!"}},
    {"NOTIF_CAR_WASHED", "Car washed", Ok, "wash", {"Successfully washed your Car!"}},
    {"NOTIF_CAR_POLISHED", "Car polished", Ok, "sparkle", {"Successfully polished your Car!"}},
    {"NOTIF_CAR_READY",
     "Your car is ready",
     Ok,
     "check",
     {"Car Tuning Finished! You can pickup your car!", "Car Paint Finished! You can pickup your car!",
      "Automatic Car Wash Finished! You can pickup your car!"}},
    {"NOTIF_FREE_PASS", "Free pass added", Ok, "gift", {}, "+1", "+1 Free "},
    {"NOTIF_FREE_REWARD", "Free reward", Ok, "coin", {"Free Money Received!"}},
    {"NOTIF_FREE_REWARD", "Free reward", Ok, "gem", {"Free Gems Received!"}},
    {"NOTIF_NEW_SPOT", "New parking spot", Ok, "parking", {"New Parking Spot Unlocked!"}},
    {"NOTIF_UNLOCKED", "Unlocked", Ok, "unlock", {}, {}, {}, " Successfully Unlocked!"},
    {{}, {}, Ok, "unlock", {"You can now listen to the FM Radio!"}},
    {"NOTIF_INVENTORY", "Added to inventory", Ok, "box", {"Added to Inventory!"}},
    {"NOTIF_DEALERSHIP_OPEN", "Dealership open", Ok, "store", {"DEALERSHIP OPEN"}},
    {"NOTIF_NEW_CAR", "New car received", Ok, "car", {"You Received a brand new Car!"}},
    {"NOTIF_TOW_TRUCK", "Tow truck bought", Ok, "truck", {"Towing Truck purchased succesfully!"}},
    {"NOTIF_PRICE_CUT",
     "Price reduced",
     Ok,
     "tag",
     {"Car Purchase Price succesfully reduced by 10%!"},
     "-10%"},
    {"NOTIF_ATE", "You ate", Ok, "food", {"Succesfully refilled your Stomach!"}},
    {"NOTIF_CLEANED", "Cleaned", Ok, "bin", {"Cleaned!", "Thrown away!"}},
    {{}, {}, Ok, "person", {"Homeless_ThanksHire", "Homeless_ThanksGift"}},
    {"NOTIF_PAINT_STARTED", "Painting started", Info, "paint", {"Car Painting Started!"}},
    {"NOTIF_NEW_CARS", "New cars online", Info, "car", {"Online Car List Refresh!"}},
    {"NOTIF_NEW_CUSTOMER", "New customer", Info, "person", {"New customer has arrived at the dealership!"}},
    {"NOTIF_AUCTION_DONE", "Auction finished", Info, "tag", {"Auction Finished!"}},
    {{}, {}, Info, "person", {"Homeless_Fired"}},
};

namespace {

using EntryMap = TextMap<const NotificationCatalog::Entry*>;

// Enters each exact text twice, as it is written and as the current language has it, so that both
// lead to the same entry: "Insufficent Gems!", "Not enough gems!" and their translations all give
// NOTIF_NO_GEMS. Prefixes and suffixes aren't entered, as a map can't find a part of a text; Find
// tries them itself.
EntryMap BuildIndex()
{
    EntryMap index;
    // By reference, since the address of the entry goes into the map. That of a copy would be void
    // after its turn of the loop.
    for (const NotificationCatalog::Entry& entry : NotificationCatalog::All)
        for (const std::string_view text : entry.Texts) {
            // Replaces what is there, so a text as written outranks a translation that an earlier
            // entry has left under the same key.
            index.insert_or_assign(std::string(text), &entry);
            // The whole text is its own term here, unlike in Title, where the entry's short term
            // is looked up.
            const std::string translated = Texts::Get(text);
            // An empty translation adds no key. Others are trimmed because Find trims what it
            // looks for, and a key with a blank at its end would never be met. As emplace leaves
            // an existing key alone, the first of two texts with the same translation keeps it,
            // and a translation never displaces a written text.
            if (!translated.empty())
                index.emplace(Trim(translated), &entry);
        }
    return index;
}

// Builds the map at its first use and again when the language is no longer the one it was built
// for. Map and language are shared without a lock, so all calls belong on one thread. A rebuild
// voids iterators into the map, but not the Entry pointers handed out before, which point into the
// table.
const EntryMap& Index() // in the current language
{
    static EntryMap index;
    static std::string indexLanguage;
    // The table has texts, so an empty map is one that was never built. The language is compared
    // at each call, so no one has to report a change of it here.
    if (index.empty() || indexLanguage != Texts::Language()) {
        index = BuildIndex();
        // Changes together with the map. If it were left out, the map would be built again at the
        // next lookup, and at each one after it.
        indexLanguage = Texts::Language();
    }
    return index;
}

}

// Returns a pointer into the table, which stays good after a change of language; NotificationItem
// keeps it for that reason and only asks for the title again. A message with a part that varies is
// found by its beginning or end: "Sponge Needed!" isn't in the map, but it ends with " Needed!"
// and gives NOTIF_WRONG_TOOL.
const NotificationCatalog::Entry* NotificationCatalog::Find(std::string_view text)
{
    // Blanks around a message don't matter. The texts in the table must have none at their own
    // ends, since BuildIndex trims only the translations.
    text = Trim(text);
    if (text.empty())
        return nullptr;
    // The second call of Index() can't rebuild the map, as the first has just brought it up to the
    // current language. So both iterators belong to the same contents and may be compared.
    if (const auto found = Index().find(text); found != Index().end())
        return found->second;
    // Each view begins and ends with an empty one, so without the checks for empty the first entry
    // would take every unknown text. The blank at the inner end of a prefix or suffix asks for
    // something beside it: a bare "Needed!" doesn't fit " Needed!". Both are compared as written
    // here and not translated.
    for (const Entry& entry : All)
        if ((!entry.Prefix.empty() && text.starts_with(entry.Prefix)) ||
            (!entry.Suffix.empty() && text.ends_with(entry.Suffix)))
            return &entry;
    // NotificationItem::Make then falls back on the kind that its caller gave and shows the
    // message itself.
    return nullptr;
}

// The message must be the one that the entry was found by: an entry without a term, such as that
// of "Homeless_Fired", has no words of its own, and the message is looked up instead. With a term
// the message isn't used, so what varies in it isn't in the title: "+1 Free " and whatever follows
// becomes "Free pass added".
std::string NotificationCatalog::Title(const Entry& entry, std::string_view message)
{
    return entry.Term.empty() ? Texts::GetOrTerm(message) : Texts::Get(entry.Term, entry.Title);
}
