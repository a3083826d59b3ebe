// Asks the player whether he really wants to buy, and says that it is only a test store, or that there is
// none.
#pragma once

#include "engine/core/Component.h"

#include <functional>

class Label;

class StoreCheckout final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Answer : int32_t { Buy, Cancel, Decline }; // the last as a bank may

    static void Open(const std::string& title, const std::string& price,
                     std::function<void(Answer)> answered);
    void Close(int32_t answer);

private:
    Ref<Label> product, amount;
    std::function<void(Answer)> answered;
};
