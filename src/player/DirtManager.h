// The litter in the dealership's yard.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class DirtManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DirtManager> instance;

    void PlaceForLevel(int32_t level); // where the building of that level leaves room
    void ShowAllDirt();                // it comes back every morning

protected:
    void OnCreated() override { instance = this; }
};

}
