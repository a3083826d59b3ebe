/*
 * Works out what the billboards earn from a table of daily totals by office level. PerSpot shares
 * a total out among the spots, and Capped limits the sum for a night. NightIncome counts the
 * rented spots, while MostPerNight takes them all as rented at whatever office level is asked
 * about.
 */
#include "state/BillboardsV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/AdvertisingBannerSpots.h"
#include "state/EconomyService.h"
#include "state/Progress.h"

#include <algorithm>

// With totals of 100 and 150, 20 locked and 8 spots, office level 1 gives 1.5 * (100 - 20) / 8 =
// 15 a spot.
static int32_t PerSpot(int32_t ourSpots, int32_t officeLevel)
{
    if (ourSpots <= 0)
        return 0;
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    const std::vector<int32_t>& totals = profile.billboards.dailyByOffice;
    // Levels beyond the table use its last entry. The table needs at least one entry, and the
    // first can't be zero, as growth is measured against it.
    const int32_t office = std::clamp(officeLevel, 0, int32_t(totals.size()) - 1);
    const int32_t level = Progress::Level();
    const int32_t locked = (level < profile.unlocks.race ? profile.billboards.raceSpot : 0) +
                           (level < profile.unlocks.hillScrapyard ? profile.billboards.hillScrapyardSpot : 0);
    const double growth = double(totals[size_t(office)]) / totals[0];
    return SaturateToInt32(RoundHalfToEvenSingle(growth * (totals[0] - locked) / ourSpots));
}

static int32_t Capped(int32_t income, int32_t officeLevel)
{
    const int32_t cap = EconomyService::Profile().Office(officeLevel).billboardCap;
    // A cap of zero or less means no cap.
    return cap > 0 ? std::min(income, cap) : income;
}

int32_t BillboardsV2::PerSpotPerDay(int32_t ourSpots)
{
    return PerSpot(ourSpots, Progress::DealershipLevel.Get());
}

int32_t BillboardsV2::MostPerNight(int32_t office)
{
    const AdvertisingBannerSpots* spots = AdvertisingBannerSpots::instance.Get();
    const int32_t count = spots ? int32_t(spots->advertisingBannerParents.size()) : 0;
    return Capped(count * PerSpot(count, office), office);
}

int32_t BillboardsV2::NightIncome()
{
    const AdvertisingBannerSpots* spots = AdvertisingBannerSpots::instance.Get();
    const Economy::EconomyProfileV2& profile = EconomyService::Profile();
    if (!spots || !EconomyService::IsV2() || Progress::Level() < profile.unlocks.billboards)
        return 0;
    const auto rented =
        std::ranges::count_if(spots->advertisingBannerParents, [](const Ref<AdvertisingBannerParent>& spot) {
            return spot && spot->Level() > 0;
        });
    // The total is divided by all spots and not by the rented ones: with 100 over 10 spots, 3
    // rented ones bring 30.
    const int32_t income = int32_t(rented) * PerSpotPerDay(int32_t(spots->advertisingBannerParents.size()));
    return Capped(income, Progress::DealershipLevel.Get());
}
