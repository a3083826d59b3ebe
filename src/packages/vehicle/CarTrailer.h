// A car or trailer that hangs on another car's hook. Its front wheels turn to where they are pulled.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class CarController;

class CarTrailer final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 hook{0, -0.15f, 2.4f}; // in this object's space; the other's is where it is when they meet

    void AttachTo(CarController& newTruck); // unless something else holds it already
    void Detach();
    CarController* Truck() const { return truck.Get(); }

protected:
    void OnPhysicsStep() override;
    void OnDestroyed() override;

private:
    Ref<CarController> truck;
    bool hasOwnJoint = false;
};
