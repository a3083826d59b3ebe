// The base of all components that show something in the world.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"
#include "engine/render/MaterialSlots.h"

#include <span>

class Collector;
class Mesh;

enum class ShadowMode : uint8_t { Off, On, TwoSided, ShadowsOnly };
ENUM_NAMES(ShadowMode, {"Off", ShadowMode::Off}, {"On", ShadowMode::On}, {"TwoSided", ShadowMode::TwoSided},
           {"ShadowsOnly", ShadowMode::ShadowsOnly});

class Drawable : public Component {
    MEMBERS_BY_NAME

public:
    MaterialSlots materials;
    ShadowMode shadowMode = ShadowMode::On;
    bool receivesShadows = true;
    bool isBackdrop = false; // seen however near the camera's far clip is, such as hills and clouds
    bool isHidden = false;   // by code that hides whole parts of the world
    MaterialValues values;   // of this object alone, over those of its materials

    virtual Bounds WorldBounds() const = 0;
    virtual void Collect(Collector& collector) = 0; // adds what it shows to a camera's lists

    static const std::vector<Drawable*>& All(); // that are alive

    // Around each of them, with the radius in w: most are left out without a look at the thing itself. The
    // balls of those that change their shape have no end.
    static std::span<const Vec4> Balls();

protected:
    const std::shared_ptr<Mesh>* shape =
        nullptr; // that the bounds follow from alone, where the object stands

    void OnEnabled() override;
    void OnDisabled() override;

private:
    size_t place = 0; // in the list of all
};
