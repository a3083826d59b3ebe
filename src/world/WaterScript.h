// Lets the picture of a water's surface drift.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>

class Material;

class WaterScript final : public Component {
    MEMBERS_BY_NAME

public:
    float speed = 0.5f; // of the picture's width a second

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    std::shared_ptr<Material> waterMaterial; // this water's own
    Vec2 offset{0, 0};
};
