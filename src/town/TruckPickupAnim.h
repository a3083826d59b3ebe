// Shows how a truck fetches a car that the player has bought: on the way that is planned for its place, or by
// a short clip where there is none.
//
// In the save the car is delivered when this begins. Vehicles in the truck's way are hidden until it ends.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/core/Component.h"
#include "town/TowRoutes.h"

#include <vector>

class Body;
class ClipPlayer;
class Collider;
class Drawable;
class Slider;

namespace Hearthforge {

class AiTowingScript;
class TowCinematic;

class TruckPickupAnim final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> CarPickupSpot; // where the clip's truck hooks a car
    Ref<SceneObject> TowingCar;     // the truck
    float clearMargin = 1.5f;       // metres around truck and car in which nobody else may stand
    float truckHeight = 3.5f;
    int32_t pathSamples = 40; // of the clip, to clear its way

    Ref<SceneObject> currentCar;
    float CarFrontDistance = 2.2f; // metres from the car's origin to its nose
    float CarBottomOffset = 0;     // and down to what its wheels stand on

    void Begin(SceneObject& car);
    void SendCarToDealership(); // at the end
    void ClearAroundCurrentPose();

    static const SceneObject* Above(const Component& part); // the whole truck that it belongs to

protected:
    void OnFrame() override;
    void OnDestroyed() override { ShowHidden(); }

private:
    struct Hidden {
        Ref<SceneObject> vehicle;
        Ref<Body> body;
        bool wasKinematic;
        std::vector<Ref<Drawable>> renderers;
        std::vector<Ref<Collider>> colliders;
    };

    void Measure();
    const TowRoutes::Route* FindRoute() const; // none: nobody has planned one there
    void PlayClip();
    void ClearBox(const SceneObject& around, const Bounds& box);
    void Hide(SceneObject& vehicle);
    void ShowHidden();
    float Progress() const;

    Ref<AiTowingScript> towing;
    Ref<TowCinematic> cinematic;
    Ref<ClipPlayer> clip;
    Ref<Slider> progressBar;
    std::vector<Ref<Collider>> carColliders;
    std::vector<Hidden> hidden;
    Bounds carBounds; // in its own space
    double nextCheck = 0;
};

}
