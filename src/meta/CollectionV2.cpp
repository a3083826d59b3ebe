#include "meta/CollectionV2.h"

#include "economy/CarCatalogV2.h"
#include "engine/prefs/Prefs.h"
#include "state/EconomyService.h"

void CollectionV2::Sold(int32_t carId)
{
    if (!EconomyService::IsV2())
        return;
    if (const auto* model = Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), carId))
        Prefs::SetInt("v2coll_" + model->id, 1);
}
