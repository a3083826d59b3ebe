// The talk with a buyer, as bubbles: greeting, the price asked, his verdict, and one for each price that the
// player proposes. Its `askingPrice` is what he would pay now.
#pragma once

#include "engine/core/Component.h"

#include <functional>
#include <string>
#include <vector>

class Button;
class Label;
class ScrollView;

class BuyerChatControl final : public Component {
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

    Ref<ScrollView> scrollRect;
    Ref<SceneObject> chatContent; // the bubbles are below it
    Ref<SceneObject> buyerBubblePrefab, youBubblePrefab;
    std::string moneyIconName = "MoneyIcon";
    Ref<SceneObject> optionButtons;
    Ref<Button> sellButton, negotiateButton, tapToContinueButton;
    Ref<Label> tapToContinueText;
    Ref<SceneObject> BargainBtn; // there until he agrees

    // What they say, by terms; one is taken by chance.
    std::vector<std::string> sellerGreetings, buyerOpeners, buyerAcceptReplies, buyerRejectReplies,
        buyerCounterPrefixes, sellerAskPrefixes, sellerCounterPrefixes;

    int32_t askingPrice = 0; // a sale is made at it
    int32_t baseAskingPrice = 0;
    int32_t defaultBuyerMaxPrice = 0; // that he pays without a word
    float defaultBuyerAcceptChance = 0.8f;
    int32_t buyerCounterOffer = 0; // the price that he refused last
    int32_t lastBuyerCounterOffer = 0;

    // The second economy
    bool v2 = false;
    int32_t v2FirstOffer = 0;
    bool v2PaysListing = false;
    int32_t v2Refusals = 0;
    int32_t v2Cap = INT32_MAX; // the lowest price that he refused
    std::function<void()> v2OnThirdRefusal;

    Step step = Step::Idle;

    void StartConversation(int32_t dynBuyerMax, float dynAcceptChance);
    void OnTapToContinue();
    void StartOfferSequence(int32_t newSellerPrice, int32_t dynBuyerMax, float dynAcceptChance);
    void OnPressSell();
    void OnPressNegotiate();

    // A line with an amount and the icon behind it: "I can offer maximum 12.550".
    static std::string PriceLine(const std::string& term, int32_t price, const std::string& iconName);
};
