// Sells one product of the app store.
#pragma once

#include "engine/core/Component.h"

#include <string>

class StoreButton final : public Component {
    MEMBERS_BY_NAME

public:
    std::string productId;
};
