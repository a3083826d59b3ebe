/*
 * Deals the village's car sellers out to fixed slots and moves them there. Apply has Assign choose
 * a slot index for each seller, then Pose turns the slot into a stand beside the car. The slot
 * list matches the sellers by index, so a null seller still uses up his slot.
 */
#include "town/TownLayoutV2.h"

#include "engine/core/SceneObject.h"
#include "market/SellerStand.h"
#include "trading/SellerCarSpawn.h"

namespace {

struct Slot {
    Vec3 place;             // x, yaw in degrees, z
    int32_t sellerSide = 0; // -1: where x is smaller; 0: either will do
};

constexpr int32_t LastSellersSlot = 11;
const Slot Slots[] = {{{41.4f, 180, -64.4f}}, {{91, 180, -62.9f}},     {{132.3f, 180, -63.5f}},
                      {{151.8f, 180, -63}},   {{174.2f, 180, -63}},    {{35.6f, 0, -88.5f}, -1},
                      {{21.8f, 270, -25.5f}}, {{88.4f, 0, -87.8f}},    {{114, 0, -88}},
                      {{152.4f, 0, -89.1f}},  {{24.5f, 270, -131.5f}}, {{61.5f, 0, -88.5f}}};

}

std::vector<int32_t> TownLayoutV2::Assign(int32_t sellers, int32_t starter)
{
    std::vector<int32_t> slots;
    int32_t next = 0;
    for (int32_t i = 0; i < sellers; ++i) {
        // The starter's slot is passed over even when there is no starter. With 12 sellers and
        // starter 3, sellers 0 to 2 get slots 0 to 2, 4 to 8 get 3 to 7, and 9 and 10 get 9 and
        // 10.
        next += next == StarterSlot;
        if (i == starter)
            slots.push_back(StarterSlot);
        else if (i == sellers - 1)
            slots.push_back(LastSellersSlot);
        else
            slots.push_back(next < LastSellersSlot ? next++ : -1);
    }
    return slots;
}

static SellerStand Pose(const SellerCarSpawn& seller, const Slot& slot)
{
    SellerStand stand = SellerStand::Beside(seller, slot.place);
    const int32_t side = stand.position.x >= slot.place.x ? 1 : -1;
    // Mirrors him across the car: at slot x 35.6, a stand at 37 moves to 34.2. The ground is
    // looked up afterwards, for the final position.
    if (slot.sellerSide != 0 && slot.sellerSide != side)
        stand.position.x = 2 * slot.place.x - stand.position.x;
    stand.PutOn(SellerGround(stand.position, seller.Object().Position().y));
    return stand;
}

void TownLayoutV2::Apply(const std::vector<Ref<SellerCarSpawn>>& sellers, int32_t starter)
{
    const std::vector<int32_t> slots = Assign(int32_t(sellers.size()), starter);
    for (size_t i = 0; i < sellers.size(); ++i)
        if (sellers[i] && slots[i] >= 0)
            Pose(*sellers[i], Slots[slots[i]]).Take(*sellers[i]);
}
