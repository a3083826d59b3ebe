// The store.
#pragma once

#include "engine/core/Component.h"

class IapsPopup final : public Component {
    MEMBERS_BY_NAME

public:
    void ShowIapPopup(); // its first page
    void ShowGemsPopup();
};
