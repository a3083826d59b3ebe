// A market that the town's scene doesn't have: the second economy builds it from this description.
#pragma once

#include "economy/MarketLocation.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"
#include "town/Destination.h"

#include <span>
#include <string>
#include <vector>

class SceneObject;
class SellerCarSpawn;
struct SellerStand;

struct MarketSiteV2 {
    std::string RootName; // of the site's object, by which it is recognized
    std::string Prefix;   // of the names below it
    Economy::MarketLocation Location{};
    Destination::Id CardOption{};
    Vec3 GroupAt{0};
    std::vector<Vec3> Slots; // x, yaw in degrees, z; the last is the tent's
    std::vector<std::string> SlotNames;
    Vec3 TentSellerOffset{-2.2f, 0, 1.6f}; // from the slot, turned with it
    Vec2 Entrance{0};                      // x, z
    Vec3 StopTrigger{0};
    float StopYaw = 0;
    Vec3 StopExit{0};
    float ExitYaw = 0;
    std::string ShelterModel = {};
    Vec3 IconAt{0};
    std::string ExitPathName = {}; // on which tow trucks leave
    std::vector<Vec3> ExitPath = {};

    Ref<SceneObject> exitPoint = {}; // where travellers arrive, once it is built

    std::string IconName() const { return Prefix + "Minimap"; } // errands lead to that object
    int32_t TentSlot() const { return int32_t(Slots.size()) - 1; }

    static std::span<MarketSiteV2* const> All();
    static void BuildAll();
    static MarketSiteV2* Of(const SceneObject& object); // none: it stands in no such market
    static MarketSiteV2* ByCardOption(Destination::Id option);

    SceneObject* Build(); // once in a scene
    void OpenCard() const;

    void Apply(const std::vector<Ref<SellerCarSpawn>>& sellers) const; // puts them on the slots
    SellerStand Pose(const SellerCarSpawn& seller, int32_t slot) const;

private:
    void BuildSellers(SceneObject& root) const;
    void BuildExitPath(SceneObject& root) const;
    void BuildStop(SceneObject& root);
    void BuildIcon(SceneObject& root) const;
};
