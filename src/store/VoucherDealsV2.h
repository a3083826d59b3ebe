// Two packs of vouchers for the workshops, a small one and a big one, on another theme each day. A day begins
// at noon, UTC.
#pragma once

#include "startup/Analytics/EconReason.h"
#include "store/OfferPopupV2.h"
#include "store/VoucherPack.h"

#include <vector>

class VoucherDealsV2 final : public OfferPopupV2 {
    MEMBERS_BY_NAME

public:
    using Pack = VoucherPack;
    static const std::vector<Pack> Packs;

    static int32_t Interval(); // the day
    static int32_t PairIndex();
    static const Pack* Today(bool big);
    static bool IsPack(std::string_view id);
    static bool BoughtToday(bool big);
    static void MarkBought(bool big);

    static bool Eligible();
    static void AtSessionStart();
    static void Grant(std::string_view id, const EconReason& reason);

    // One for each kind of voucher in a pack, in the order in which cards show them.
    struct Ticket {
        SpritePtr picture;
        int32_t count;
    };
    static std::vector<Ticket> TicketsOf(const Pack& pack);

    VoucherDealsV2() : OfferPopupV2("workshop_deals") {}

protected:
    void OnShown() override;
    void Refresh() override;
    void Buy() override {} // each pack has a button of its own
    bool IsOver(const std::string& granted) const override;

private:
    bool Build();
    void PackCard(SceneObject& card, const OfferUiV2::Kit& kit, const Pack& pack, float x);

    static Ref<VoucherDealsV2> instance;

    struct Shown {
        const Pack* pack;
        Ref<Label> price;
        Ref<SceneObject> owned;
    };
    std::vector<Shown> shown;
};
