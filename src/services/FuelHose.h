// The hose between the fuel pump and its nozzle, wherever that is.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Tube;

namespace Hearthforge {

class FuelHose final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> anchor; // where it leaves the pump
    Vec3 stubLocal{0};       // where it meets the nozzle, seen from there
    float length = 3.2f;     // metres
    float radius = 0.024f;

protected:
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    void Hang(const Vec3& start, const Vec3& end);

    Ref<Tube> hose;
    float ground = 0; // it hangs no lower
    Vec3 lastEnd{0};
};

}
