// What the player gets for the wreck that he has chosen, before he parts with it.
#pragma once

#include "engine/core/Component.h"

class Label;

class ScrapOffer final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> title, paid, refund;
    Ref<Label> mending; // what repair and rust treatment would cost
    Ref<Label> mended;  // and what it would be worth then

protected:
    void OnEnabled() override;
};
