// How a seller stands beside a slot of a market, so that his car comes to stand on it.
#pragma once

#include "engine/core/Math.h"

class SellerCarSpawn;

struct SellerStand {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 car{0};

    // On height 0; slots are written as x, yaw in degrees, z.
    static SellerStand Beside(const SellerCarSpawn& seller, const Vec3& slot);

    void PutOn(float ground);
    void Take(SellerCarSpawn& seller) const; // he stands there from now on
};

// The highest thing below that is neither a seller, his car, nor anything else that moves.
float SellerGround(const Vec3& point, float fallback);
