#include "market/SealedTentV2.h"

#include "engine/core/Members.h"
#include "market/MarketServiceV2.h"
#include "trading/SellerCarSpawn.h"

KIND(SealedTentV2, Component) {}

void SealedTentV2::Attach(SceneObject& group, SellerCarSpawn& seller, int32_t spot,
                          Economy::MarketLocation loc)
{
    auto* tent = group.Add<SealedTentV2>();
    tent->Loc = loc;
    tent->spot = spot;
    tent->seller = &seller;
    tent->anchor = seller.CarSpawnLocation ? seller.CarSpawnLocation : Ref<SceneObject>(&seller.Object());
    MarketServiceV2::SetTentSpot(loc, spot);
}

// Nothing is under the covers yet.
bool SealedTentV2::SellsAt(Economy::MarketLocation /*loc*/, int32_t /*spot*/)
{
    return false;
}

bool SealedTentV2::Talk(const SceneObject& /*seller*/)
{
    return false;
}
