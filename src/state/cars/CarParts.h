// What a car can be fitted with: the name that customers read, and the price in coins.
#pragma once

#include "engine/ui/Sprite.h"

#include <cstdint>
#include <memory>
#include <string>

// A shared_ptr can hold a type that is only declared, so no header is needed for these.
class Material;
class Mesh;
class Texture;

namespace Hearthforge {

// CarCustomization::FitWheels finds a set by its position in the list and puts the two materials
// into slots 0 and 1 of each wheel.
struct WheelsCollection {
    std::shared_ptr<Mesh> WheelMesh;
    std::shared_ptr<Material> MaterialReplace1, MaterialReplace2; // of rim and tyre
    int32_t WheelId = 0;
    std::string Name;
    int32_t Price = 0;
};

struct EnginesCollection {
    std::shared_ptr<Texture> EngineImage, EngineTexture;
    std::string Name;
    int32_t Price = 0;
};
struct SpoilerCollection {
    std::string Name;
    int32_t Price = 0;
    SpritePtr SpoilerImage;
    std::shared_ptr<Texture> SpoilerTexture;
};
// No texture here: the print's number leads to it, as CarPrints/print3 for 3.
struct PrintsCollection {
    std::string Name;
    int32_t Price = 0;
};
// The sprite is found by number too, as CarStickers/sticker3.
struct StickersCollection {
    std::string Name;
    int32_t Price = 0;
};
struct SuspensionsCollection {
    std::string Name;
    int32_t Price = 0;
};
struct TowingHooksCollection {
    std::string Name;
    int32_t Price = 0;
};
struct HoodsCollection {
    std::string Name;
    int32_t Price = 0;
};
struct FrontLipsCollection {
    std::string Name;
    int32_t Price = 0;
};
struct SideSkirtsCollection {
    std::string Name;
    int32_t Price = 0;
};
struct RoofTopsCollection {
    std::string Name;
    int32_t Price = 0;
};

}
