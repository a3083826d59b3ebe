// Dresses a car in what the drag garage has sold, the last of each kind: on its stand, and in races from
// there.
#pragma once

#include "engine/core/Component.h"

struct Kelt_CartItem;

class Kelt_Look final : public Component {
    MEMBERS_BY_NAME

public:
    static void Keep(const Kelt_CartItem& item);
    void PutOn() const;

protected:
    void OnStarted() override { PutOn(); } // over the car's own
};
