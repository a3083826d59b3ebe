// A bag of rubbish that belongs into a bin.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class TrashBag final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 gripPoint{0}; // where it hangs from the hand
};
