#include "market/MainMarketLayoutV2.h"

#include "engine/core/SceneObject.h"
#include "market/MarketServiceV2.h"
#include "market/SellerStand.h"
#include "trading/SellerCarSpawn.h"

#include <algorithm>
#include <array>
#include <limits>

static constexpr int32_t SlotCount = 12;
static const std::array<Vec3, SlotCount> slots{{{211.7f, 180, 310},
                                                {218.4f, 180, 310},
                                                {225.2f, 180, 310},
                                                {231.95f, 180, 310},
                                                {238.6f, 180, 310},
                                                {245.5f, 180, 310},
                                                {252.7f, 270, 282.7f},
                                                {252.7f, 270, 289.4f},
                                                {252.7f, 270, 296.2f},
                                                {252.7f, 270, 302.95f},
                                                {238.8f, 0, 275.9f},
                                                {244.8f, 0, 275.9f}}};
static const Vec2 Gate{212, 270};
static const Vec3 TentSellerOffset{-2.2f, 0, 1.6f}; // from the slot, turned with it

const Vec3& MainMarketLayoutV2::Slot(int32_t slot)
{
    return slots[size_t(slot)];
}

double MainMarketLayoutV2::GateDistance(int32_t slot)
{
    return glm::distance(Vec2(Slot(slot).x, Slot(slot).z), Gate);
}

float MainMarketLayoutV2::GroundHeight(const std::vector<Ref<SellerCarSpawn>>& sellers)
{
    std::vector<float> heights;
    for (const Ref<SellerCarSpawn>& seller : sellers)
        if (seller)
            heights.push_back(seller->Object().Position().y);
    std::ranges::sort(heights);
    return heights.empty() ? 0 : heights[heights.size() / 2];
}

static void Place(SellerCarSpawn& seller, int32_t slot, float ground)
{
    const Vec3& at = slots[size_t(slot)];
    SellerStand stand = SellerStand::Beside(seller, at);
    if (slot == MainMarketLayoutV2::TentSlot) {
        const Vec3 aside = Space::Yaw(at.y) * TentSellerOffset;
        stand.position = {at.x + aside.x, 0, at.z + aside.z};
    }
    stand.PutOn(ground);
    stand.Take(seller);
}

void MainMarketLayoutV2::Apply(const std::vector<Ref<SellerCarSpawn>>& sellers)
{
    if (sellers.empty())
        return;
    const float ground = GroundHeight(sellers);
    std::vector<double> distances(sellers.size(), std::numeric_limits<double>::max());
    int32_t next = 0;
    for (size_t i = 0; i < sellers.size(); ++i) {
        next += next == TentSlot;
        const int32_t slot = i + 1 == sellers.size() ? TentSlot : next++;
        if (!sellers[i] || slot >= SlotCount)
            continue;
        Place(*sellers[i], slot, ground);
        distances[i] = GateDistance(slot);
    }
    MarketServiceV2::SetSpotDistances(Economy::MarketLocation::Main, std::move(distances));
}
