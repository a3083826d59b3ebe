// Tells the impostor shader which part of its picture a far thing shows, and where.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class BillboardImpostor final : public Component {
    MEMBERS_BY_NAME

public:
    Vec4 uvRect{1, 1, 0, 0};
    Vec4 quadRect{1, 1, 0, 0};
    float quadOffsetX = 0;

    void Apply() const;

protected:
    void OnEnabled() override { Apply(); }
};
