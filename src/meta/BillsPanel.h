// What the dealership owes, and ways to pay it.
#pragma once

#include "engine/core/Component.h"

class BillsPanel final : public Component {
    MEMBERS_BY_NAME

public:
    void Refresh();
};
