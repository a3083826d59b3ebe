// Two cars, one for the player and one for his brother, with coins, gems and vouchers: an offer that begins
// after certain moments of the game and stands for a day, in a popup and in the store.
#pragma once

#include "startup/Analytics/EconReason.h"
#include "store/OfferPopupV2.h"

#include <array>
#include <functional>
#include <vector>

class BrothersDealV2 final : public OfferPopupV2 {
    MEMBERS_BY_NAME

public:
    using Pair = std::array<std::string_view, 2>; // the player's car, and his brother's
    struct Pack {
        std::string_view id;
        int32_t minLevel, coins, gems;
        int32_t repair, paint, wash; // vouchers
        std::array<Pair, 3> pairs;   // in turn
    };
    static const std::vector<Pack> Packs;
    static constexpr int32_t ActiveHours = 24, CooldownEndedDays = 3, CooldownBoughtDays = 5;

    static int64_t Started(); // -1: none runs
    static bool Active();
    static int64_t SecondsLeft();
    static const Pack& CurrentPack();
    static const Pair& CurrentPair();
    static int32_t PackFor(int32_t level); // its index; -1: he is too new
    static bool IsPack(std::string_view id);

    // A moment that may begin one. Its popup comes after a delay in real seconds, and when it is `ready`.
    static void Trigger(std::string_view why, std::function<bool()> ready, float delay);
    static void Open(std::string_view why);
    static void Grant(std::string_view id, const EconReason& reason);

    // What a side gets besides the car; the store's card tells it too.
    struct Extra {
        SpritePtr icon;
        float iconSize;
        std::string text;
        Color color;
    };
    static std::vector<Extra> ExtrasOf(const Pack& pack, bool isBrother, const SpritePtr& coin,
                                       const SpritePtr& gem);

    // The two sides behind all else, darker towards their foot; insets: left, bottom, right, top.
    static void AddHalves(SceneObject& card, const Vec4& insets);

    BrothersDealV2() : OfferPopupV2("brothers_deal") {}

protected:
    void Refresh() override;
    void Buy() override;

private:
    static void End(); // once its time is over
    bool Build(int64_t start);

    static Ref<BrothersDealV2> instance;

    int64_t builtFor = -1;
    Ref<Label> timerText;
};
