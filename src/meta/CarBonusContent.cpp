#include "meta/CarBonusContent.h"

#include "economy/CarCatalogV2.h"
#include "engine/core/Members.h"
#include "engine/ui/ScrollView.h"
#include "meta/CarBonusPrefab.h"
#include "meta/RedDots.h"
#include "state/EconomyService.h"
#include "state/cars/CarsInfo.h"

#include <algorithm>
#include <numeric>

KIND(CarBonusContent, Component)
{
    FIELD(carBonusPrefab);
    FIELD(parent);
}

static constexpr int RowsAtOnce = 8;

static int GroupOf(int32_t model)
{
    return RedDots::CarBonusClaimable(model) ? 0 : CarBonusPrefab::IsClaimed(model) ? 2 : 1;
}

static bool IsNeverSoldV2(int32_t model)
{
    return GroupOf(model) == 1 && !Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), model);
}

// It goes on where it was when the player closed the list.
void CarBonusContent::OnEnabled()
{
    for (const Ref<CarBonusPrefab>& row : spawnedBonuses)
        row->UpdateCarBonus();
    MarkSortDirty();
    if (const Hearthforge::CarsInfo* models = Hearthforge::CarsInfo::instance.Get();
        models && spawnOrder.empty()) {
        spawnOrder.resize(models->carinfo.size());
        std::iota(spawnOrder.begin(), spawnOrder.end(), 0);
        if (EconomyService::IsV2())
            std::erase_if(spawnOrder, &IsNeverSoldV2);
        std::ranges::stable_sort(spawnOrder, {}, GroupOf);
    }
    StartRoutine(SpawnAllCars());
}

Routine CarBonusContent::SpawnAllCars()
{
    while (spawnedBonuses.size() < spawnOrder.size()) {
        CarBonusPrefab* row = carBonusPrefab->Instantiate(parent.Get())->Get<CarBonusPrefab>();
        row->Show(spawnOrder[spawnedBonuses.size()]);
        spawnedBonuses.push_back(row);
        if (spawnedBonuses.size() % RowsAtOnce == 0)
            co_await Wait::Frame();
    }
}

void CarBonusContent::OnLateFrame()
{
    if (sortDirty)
        SortCars();
}

void CarBonusContent::SortCars()
{
    sortDirty = false;
    std::vector<Ref<CarBonusPrefab>> sorted = spawnedBonuses;
    std::ranges::stable_sort(sorted, {}, [](const Ref<CarBonusPrefab>& row) { return GroupOf(row->carNbr); });
    for (int place = 0; const Ref<CarBonusPrefab>& row : sorted)
        row->Object().SetSiblingIndex(place++);
    ScrollView* view = parent->GetAbove<ScrollView>();
    view->StopMotion();
    view->SetNormalizedPosition({0, 1});
}
