// What a car can be fitted with, and what each part costs in coins.
#pragma once

#include "engine/ui/Sprite.h"

#include <cstdint>
#include <memory>

class Material;
class Mesh;
class Texture;

namespace Hearthforge {

struct WheelsCollection {
    std::shared_ptr<Mesh> WheelMesh;
    std::shared_ptr<Material> MaterialReplace1, MaterialReplace2; // of rim and tyre
    int32_t WheelId = 0;
    int32_t Price = 0;
};

struct EnginesCollection {
    std::shared_ptr<Texture> EngineImage, EngineTexture;
    int32_t Price = 0;
};
struct SpoilerCollection {
    int32_t Price = 0;
    SpritePtr SpoilerImage;
    std::shared_ptr<Texture> SpoilerTexture;
};
struct PrintsCollection {
    int32_t Price = 0;
};
struct StickersCollection {
    int32_t Price = 0;
};
struct SuspensionsCollection {
    int32_t Price = 0;
};
struct TowingHooksCollection {
    int32_t Price = 0;
};
struct HoodsCollection {
    int32_t Price = 0;
};
struct FrontLipsCollection {
    int32_t Price = 0;
};
struct SideSkirtsCollection {
    int32_t Price = 0;
};
struct RoofTopsCollection {
    int32_t Price = 0;
};

}
