// The tent of a market, in which on some days a covered car is for sale. It takes the place of one seller.
#pragma once

#include "economy/MarketLocation.h"
#include "engine/core/Component.h"

class SellerCarSpawn;

class SealedTentV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr const char* CoverModel = "EconomyV2/SealedCarCover";
    static constexpr float RevealSeconds = 1.6f;

    Economy::MarketLocation Loc{};
    int32_t spot = -1;
    Ref<SceneObject> anchor; // where it stands
    Ref<SellerCarSpawn> seller;

    static void Attach(SceneObject& group, SellerCarSpawn& seller, int32_t spot, Economy::MarketLocation loc);
    static bool SellsAt(Economy::MarketLocation loc, int32_t spot);
    static bool Talk(const SceneObject& who); // to its seller or itself; false: he sells no covered car

    bool OnSaleNow() const;
    bool Sell(int32_t gems); // false: there is no car under it, or he didn't get it

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    bool IsSoldOut() const; // since today
    bool HasRoom() const;   // nobody and no car is where it will stand
    void Build();
    void SetSolid(bool isSolid) const;
    Routine Reveal(std::string message, Ref<SceneObject> car);

    Ref<SceneObject> tent; // built on the first day on which it sells
    float nextCheck = 0;   // seconds
    bool revealing = false;
};
