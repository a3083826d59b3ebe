// Dresses a car in what the player has chosen last of each kind that the drag garage sells: on its stand, and
// in races from there.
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
