#include "meta/WorkerKind.h"

#include "economy/EconomyProfileV2.h"
#include "engine/text/Texts.h"
#include "state/BillsServiceV2.h"
#include "state/Progress.h"
#include "store/PurchasesV2.h"

#include <algorithm>
#include <iterator>

namespace WorkersV2 {

using Economy::WorkerValues;

static std::string Nothing()
{
    return "";
}

static std::string FirstUpgrade()
{
    return BillsServiceV2::OfficeLevel() > 0
               ? ""
               : Texts::Get("V2_NeedsOfficeUpgrade", "Needs the first office upgrade");
}

static std::string TowTruck()
{
    return Progress::OwnsTowTruck.Exists() ? "" : Texts::Get("V2_NeedsTowTruck", "Needs the Tow Truck");
}

static constexpr WorkerKind kinds[]{
    {
        .worker = Worker::Seller,
        .name = "Seller",
        .roleTerm = "V2_Worker_seller",
        .role = "Sales Rep",
        .titleTerm = "V2_WorkerSeller",
        .title = "SALES REP",
        .textTerm = "V2_WorkerSellerText",
        .text = "Opens the office and sells your listed cars by himself, a bit above the price. 17h.",
        .textForGood = "Opens the office and sells your listed cars by himself, a bit above the price.",
        .product = PurchasesV2::Seller,
        .DayGems = [](const WorkerValues& values) { return values.seller.gemsPerDay; },
        .Missing = Nothing,
        .place = {-2.5f, 0, 3},
    },
    {
        .worker = Worker::Washer,
        .name = "Washer",
        .roleTerm = "V2_Worker_washer",
        .role = "Detailer",
        .titleTerm = "V2_WorkerWasher",
        .title = "DETAILER",
        .textTerm = "V2_WorkerWasherText",
        .text = "Washes the cars at your office once they are half dirty. 17h.",
        .textForGood = "Washes the cars at your office once they are half dirty.",
        .product = PurchasesV2::Washer,
        .DayGems = [](const WorkerValues& values) { return values.washer.gemsPerDay; },
        .Missing = FirstUpgrade,
        .place = {2.5f, 0, 3},
    },
    {
        .worker = Worker::Driver,
        .name = "Driver",
        .roleTerm = "V2_Worker_driver",
        .role = "Tow Driver",
        .titleTerm = "V2_WorkerDriver",
        .title = "TOW DRIVER",
        .textTerm = "V2_WorkerDriverText",
        .text = "Moves a car to Auto Repair or the gas station for free, then rests 4h. 17h.",
        .textForGood = "Moves a car to Auto Repair or the gas station for free, then rests 2h.",
        .product = PurchasesV2::Driver,
        .DayGems = [](const WorkerValues& values) { return values.driver.gemsPerDay; },
        .Missing = TowTruck,
        .place = {4.5f, 0, 4},
    },
};
static_assert(std::size(kinds) == size_t(Worker::Count), "each worker has a row");
static_assert(std::ranges::all_of(kinds,
                                  [](const WorkerKind& kind) {
                                      return &kind == &kinds[size_t(kind.worker)] && kind.name && kind.role &&
                                             kind.title && kind.text && kind.textForGood &&
                                             !kind.product.empty() && kind.DayGems && kind.Missing &&
                                             kind.place != Vec3(0);
                                  }),
              "in their order, and nothing is left out");

std::span<const WorkerKind> WorkerKind::All()
{
    return kinds;
}

}
