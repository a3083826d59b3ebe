// The talk with a buyer: greetings, the price asked and his verdict, then one for each price that the player
// proposes. The deal's price is what he would pay now.
#pragma once

#include "trading/BargainChat.h"

#include <climits>
#include <functional>

struct CarDeal;

namespace Hearthforge {
class BuyerController;
}

class BuyerChatControl final : public BargainChat {
    MEMBERS_BY_NAME

public:
    enum class Step : int32_t {
        Idle,
        GreetingShown,
        WaitingTap,
        BuyerAsked,
        YouAskedPrice,
        BuyerVerdictOnAsk,
        OptionsShown,
        Negotiation
    };

    Ref<MessageBubble> buyerBubblePrefab;
    Ref<Button> sellButton, negotiateButton;
    std::vector<std::string> sellerGreetings, buyerOpeners, buyerAcceptReplies, buyerRejectReplies,
        buyerCounterPrefixes, sellerAskPrefixes, sellerCounterPrefixes; // terms; a price goes to their "{0}"

    Step step = Step::Idle;
    int32_t defaultBuyerMaxPrice = 0; // that he pays without a word
    float defaultBuyerAcceptChance = 0.8f;
    int32_t buyerCounterOffer = 0; // the price that he refused last, in the first economy

    // What the panel knows of a talk in the second economy.
    bool v2 = false;
    int32_t v2FirstOffer = 0;
    bool v2PaysListing = false;
    int32_t v2Refusals = 0;
    int32_t v2Cap = INT_MAX;                // the lowest price that he refused
    std::function<void()> v2OnThirdRefusal; // he has heard enough

    // Below 0: as in this talk before.
    void StartConversation(int32_t dynBuyerMax, float dynAcceptChance);
    void OnTapToContinue();
    void StartOfferSequence(int32_t newSellerPrice, int32_t dynBuyerMax, float dynAcceptChance);
    void ShowOptions();
    void OnPressSell();
    void OnPressNegotiate();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    CarDeal& Deal() const;
    void AddBuyerBubble(std::string_view line);
    void SellLabelV2();
    Hearthforge::BuyerController* Buyer() const;
    void Answer(bool accepts); // to be heard and seen
    void Accept(int32_t price);

    Routine NamePrice();
    Routine VerdictThenOptions(int32_t price, int32_t buyerMax, float acceptChance);
    Routine BuyerVerdict(int32_t price, int32_t buyerMax, float acceptChance);
    Routine FirstOfferV2();
    Routine BuyerVerdictV2(int32_t price);

    int32_t currentBuyerMax = 0;
    float currentAcceptChance = 0;
    bool FirstOffer = false; // he has answered to the price on the board
};
