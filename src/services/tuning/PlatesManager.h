// The page for number plates: what they look like, and the name on them. All the player's cars have the same,
// and it costs nothing.
#pragma once

#include "engine/core/Component.h"

class TextField;

namespace Hearthforge {

class PlatesManager final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<TextField> PlateNameInput;

    void SavePlatesName();
    void ForceGoBack();

    static void ShowOnAllCars();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

}
