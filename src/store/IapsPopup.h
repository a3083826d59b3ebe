// The store.
#pragma once

#include "engine/core/Component.h"

class IapsPopup final : public Component {
    MEMBERS_BY_NAME

public:
    static bool HasStore(); // or its window would be empty

    void ShowIapPopup(); // its first page
    void ShowGemsPopup();
};
