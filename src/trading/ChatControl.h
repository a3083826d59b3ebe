// The talk with somebody who sells a car: he greets, names his price, and answers the player's offers.
#pragma once

#include "trading/BargainChat.h"

#include <climits>
#include <functional>

struct CarDeal;

class ChatControl final : public BargainChat {
    MEMBERS_BY_NAME

public:
    enum class Step : int32_t { Idle, GreetingShown, BuyerAsked, SellerGaveAsk, OptionsShown, OfferSequence };

    Ref<MessageBubble> sellerBubblePrefab;
    std::vector<std::string> sellerGreetings, buyerOpeners, sellerGoodReplies, sellerBadReplies,
        sellerAskPrefixes, buyerOfferPrefixes; // terms; a price goes to their "{0}"

    Step step = Step::Idle;

    static std::string V2Market; // where the second economy's talk goes on, and about which model
    static int32_t V2CarId;

    void StartConversation();
    void OnTapToContinue();

    // The player's offer and the seller's answer. In the first economy chance decides it here: true if he
    // will agree. In the second the panel has decided already, and is told when the answer has been heard.
    bool StartOfferSequence(int32_t offerValue, int32_t minAcceptPrice, float successChance);
    void StartOfferSequenceV2(int32_t offerValue, bool accepted, std::function<void(bool)> then);
    void SellerDiscountV2();

protected:
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    CarDeal& Deal() const;
    void AddSellerBubble(std::string_view line);
    void ShowOptions();
    void BeginOffer(int32_t offerValue);
    bool Agrees(int32_t offerValue, int32_t minAcceptPrice, float successChance) const;
    void Accept(int32_t offerValue, std::string_view line);
    void Refuse();
    void RefuseV2(int32_t offerValue);

    static void Act(const char* gesture, const char* mood); // the seller

    Routine NamePrice();
    Routine Answer(int32_t offerValue, bool accepted);
    Routine AnswerV2(int32_t offerValue, bool accepted, std::function<void(bool)> then);

    static constexpr int32_t NotShown = INT32_MIN;
    static constexpr int32_t PlainLabel = -1;
    Ref<Button> buyButton;
    int32_t buyLabelShown = NotShown; // on the buy button
};
