// Makes a thing shine evenly in one colour, for events of scenes. Afterwards it has its own light again.
//
// What pulses, to be noticed, is an OutlineEffectBuyer.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <vector>

class Material;
class Texture;

class OutlineEffect final : public Component {
    MEMBERS_BY_NAME

public:
    Color endColor{0, 0, 0, 1};

    void Enable();
    void Disable();

protected:
    void OnCreated() override;

private:
    struct Part {
        std::shared_ptr<Material> paint; // this object's own
        std::shared_ptr<Texture> ownMap; // none: it has no light of its own
        Color ownColor;
    };
    std::vector<Part> parts;
};
