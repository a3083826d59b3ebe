// The tent of a market, in which on some days a covered car is for sale.
#pragma once

#include "economy/MarketLocation.h"
#include "engine/core/Component.h"

class SellerCarSpawn;

class SealedTentV2 final : public Component {
    MEMBERS_BY_NAME

public:
    Economy::MarketLocation Loc{};
    int32_t spot = -1;
    Ref<SceneObject> anchor; // where it stands
    Ref<SellerCarSpawn> seller;

    static void Attach(SceneObject& group, SellerCarSpawn& seller, int32_t spot, Economy::MarketLocation loc);
    static bool SellsAt(Economy::MarketLocation loc, int32_t spot);
    static bool Talk(const SceneObject& seller); // false: he sells no covered car
};
