// What a fuel pump shows in its windows, on both sides: the price, and how many litres.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"

#include <vector>

class Label;

namespace Hearthforge {

class PumpFigures final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<Label>> money, litres;

    void Show(float price, float amount) const;
};

}
