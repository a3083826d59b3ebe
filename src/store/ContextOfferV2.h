// When coins or gems don't suffice, the second economy offers the one pack that covers what is missing, in
// place of the whole store.
#pragma once

#include "store/OfferPopupV2.h"

#include <climits>
#include <vector>

class ContextOfferV2 final : public OfferPopupV2 {
    MEMBERS_BY_NAME

public:
    struct CoinPack {
        std::string_view id;
        const char* card; // of the store, whose picture it shows
        int32_t upTo;     // so much missing
    };
    static const std::vector<CoinPack> Packs, GemPacks;
    static const CoinPack& PackFor(const std::vector<CoinPack>& packs, int32_t missing);

    // Whether an offer is open then. Otherwise whoever asks opens the store.
    static bool ShowCoins(int32_t missing) { return Show(false, missing); }
    static bool ShowGems(int32_t missing) { return Show(true, missing); }

    ContextOfferV2() : OfferPopupV2("context_coins") { growsFrom = 0.85f; }

protected:
    void Buy() override;
    void Hide() override { Object().Destroy(); }

private:
    static bool Show(bool areGemsShort, int32_t missing);
    bool Build(const CoinPack& pack, int32_t missing, bool areGems);

    static Ref<ContextOfferV2> open;
};
