#include "trading/BuyerChatControl.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "ui/Utils.h"

KIND(BuyerChatControl, Component)
{
    FIELD(scrollRect);
    FIELD(chatContent);
    FIELD(buyerBubblePrefab);
    FIELD(youBubblePrefab);
    FIELD(moneyIconName);
    FIELD(optionButtons);
    FIELD(sellButton);
    FIELD(negotiateButton);
    FIELD(tapToContinueButton);
    FIELD(tapToContinueText);
    FIELD(BargainBtn);
    FIELD(sellerGreetings);
    FIELD(buyerOpeners);
    FIELD(buyerAcceptReplies);
    FIELD(buyerRejectReplies);
    FIELD(buyerCounterPrefixes);
    FIELD(sellerAskPrefixes);
    FIELD(sellerCounterPrefixes);
    FIELD(defaultBuyerMaxPrice);
    FIELD(defaultBuyerAcceptChance);
    OPERATION(OnTapToContinue);
    OPERATION(OnPressSell);
    OPERATION(OnPressNegotiate);
}

void BuyerChatControl::StartConversation(int32_t /*dynBuyerMax*/, float /*dynAcceptChance*/) {}

void BuyerChatControl::OnTapToContinue() {}

void BuyerChatControl::StartOfferSequence(int32_t /*newSellerPrice*/, int32_t /*dynBuyerMax*/,
                                          float /*dynAcceptChance*/)
{
}

void BuyerChatControl::OnPressSell() {}

void BuyerChatControl::OnPressNegotiate() {}

std::string BuyerChatControl::PriceLine(const std::string& term, int32_t price, const std::string& iconName)
{
    static constexpr std::string_view Place = "{0}";
    std::string line = Texts::GetOrTerm(term);
    const std::string amount = Utils::FormatPrice(price, true) + " <sprite name=" + iconName + ">";
    const size_t place = line.find(Place);
    return place == std::string::npos ? line + " " + amount : line.replace(place, Place.size(), amount);
}
