// A template that brings its own piece of the walkable ground, such as a level of the dealership: it comes
// and goes with the object.
#pragma once

#include "engine/core/Component.h"

class NavPiece final : public Component {
    MEMBERS_BY_NAME

public:
    static void PutAll(); // onto ground that has just been opened

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
