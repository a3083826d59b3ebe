/*
 * Answers what an office or a house brings at a given level, as bare numbers for the first economy
 * and as lines of icon, amount and words for either. The first economy reads the tables here; the
 * second reads the economy profile and BillboardsV2. OfOffice and OfHouse collect their lines in a
 * List, which leaves out gains of zero, so callers get only what is worth telling, in the order it
 * was added.
 */
#include "state/BuildingGains.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/text/Texts.h"
#include "state/BillboardsV2.h"
#include "state/EconomyService.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>

namespace BuildingGains {

// Coins, negotiations and repairs; the row is the office level.
static constexpr OfficeNight OfficeNights[] = {{500, 0, 0}, {1000, 1, 0}, {2000, 2, 2}, {4000, 4, 4}};
// Washes and inspections; the row is the house level.
static constexpr HouseNight HouseNights[] = {{0, 0}, {1, 0}, {2, 1}, {3, 2}};
static constexpr int32_t Places[] = {6, 10, 16, 24}; // for cars, as the buildings have them

template <class T, size_t levels>
static T At(const T (&table)[levels], int32_t level)
{
    // A level outside the table gives zeros, not the nearest row: level 4 or -1 brings nothing,
    // and List then drops the line.
    return level >= 0 && size_t(level) < levels ? table[level] : T{};
}

OfficeNight NightAtOffice(int32_t level)
{
    return At(OfficeNights, level);
}

HouseNight NightAtHouse(int32_t level)
{
    return At(HouseNights, level);
}

// --- as they are told --------------------------------------------------------------------------------------

namespace {

struct Words {
    const char *one, *more;
};

class List {
public:
    void Add(const char* icon, int32_t count, const Words& words, bool isNightly = true)
    {
        // Exactly one takes the singular: 1 gives "free wash", 2 gives "free washes".
        if (count > 0)
            gains.push_back({icon, Utils::FormatPrice(count, false),
                             Texts::GetOrTerm(count == 1 ? words.one : words.more), isNightly});
    }
    void AddShare(const char* icon, int32_t percent, const char* what)
    {
        // A share isn't marked as nightly, since it is a standing advantage and not something
        // handed out.
        if (percent > 0)
            gains.push_back({icon, fmt::format("{}%", percent), Texts::GetOrTerm(what)});
    }
    std::vector<Gain> gains;
};

constexpr Words Coins{"coins", "coins"}, Cars{"cars", "cars"}, Talks{"free talk", "free talks"},
    Repairs{"free repair", "free repairs"}, Washes{"free wash", "free washes"},
    Inspections{"free inspection", "free inspections"}, PaintJobs{"paint voucher", "paint vouchers"},
    RepairVouchers{"repair voucher", "repair vouchers"}, WashVouchers{"wash voucher", "wash vouchers"},
    Advertising{"with all billboards", "with all billboards"}, Rent{"rent", "rent"};

}

std::vector<Gain> OfOffice(int32_t level)
{
    List list;
    // Room for cars is there all the time, hence not nightly.
    list.Add("cars", At(Places, level), Cars, false);
    if (EconomyService::IsV2()) {
        const Economy::EconomyProfileV2& profile = EconomyService::Profile();
        const Economy::OfficeLevel& office = profile.Office(level);
        list.AddShare("talk", office.offerBonus, "better talks");
        // The most that is possible, with every billboard rented, and not what the player earns
        // now.
        list.Add("cash", BillboardsV2::MostPerNight(level), Advertising);
        list.Add("wrench", office.repairVouchers, RepairVouchers);
        list.Add("bills", profile.bills.officeRent[size_t(std::clamp(level, 0, 3))], Rent);
        list.gains.back().isCost = true;
        return list.gains;
    }
    // At level 0 this leaves 6 cars and 500 coins, as there are no talks or repairs; level 2 shows
    // four lines: 16 cars, 2000 coins, 2 talks and 2 repairs.
    const OfficeNight night = NightAtOffice(level);
    list.Add("cash", night.coins, Coins);
    list.Add("talk", night.negotiations, Talks);
    list.Add("wrench", night.repairs, Repairs);
    return list.gains;
}

std::vector<Gain> OfHouse(int32_t level)
{
    List list;
    if (EconomyService::IsV2()) {
        const Economy::HomeLevel& home = EconomyService::Profile().Home(level);
        // The discount is a fraction, so 0.15 is shown as "15%"; rounding takes care of products
        // that fall just beside a whole number.
        list.AddShare("fuel", SaturateToInt32(RoundHalfToEven(home.fuelDiscount * 100)), "cheaper fuel");
        list.Add("wash", home.washVouchers, WashVouchers);
        list.Add("paint", home.paintVouchers, PaintJobs);
    } else {
        const HouseNight night = NightAtHouse(level);
        list.Add("wash", night.washes, Washes);
        list.Add("search", night.inspections, Inspections);
    }
    // A house at level 0 brings nothing in the first economy, so the list gets one line without an
    // amount and is never empty.
    if (list.gains.empty())
        list.gains.push_back({"sleep", "", Texts::GetOrTerm("A bed of your own")});
    return list.gains;
}

}
