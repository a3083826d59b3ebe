// How a tow truck fetches a car: it comes along the road or through a yard, backs up to the car, hooks it and
// leaves, while a camera watches.
//
// Its way is a chain of timed legs, driven without physics: the truck stands on the ground at both axles.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "packages/vehicle/RollingWheels.h"
#include "town/TowRoutes.h"

#include <optional>
#include <span>
#include <vector>

class AudioSource;

namespace Hearthforge {

class AiTowingScript;
class TruckPickupAnim;

class TowCinematic final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Ease : uint8_t { Linear, In, Out, InOut };

    // A curve from p0 to p1, a way through many points, or a pause at p0.
    struct Leg {
        Vec3 p0{0}, p1{0};
        Vec3 m0{0, 0, 1}, m1{0, 0, 1}; // the curve's tangents; m0 is also where the truck looks in a pause
        float duration = 0;
        Ease ease = Ease::Linear;
        bool reverse = false;
        bool wait = false;
        bool hook = false; // a pause in which the crane takes the car
        std::vector<Vec3> spline;
        std::vector<float> splineDistance; // metres on the ground from the first point to each
    };

    struct Moment {
        Vec3 position;
        Vec3 heading;
        const Leg* leg;
        float legTime;
    };

    // The tow point is given in the truck's own space.
    static std::vector<Leg> Build(const TowRoutes::Route& route, const Vec3& towPoint, float towDistance);
    static Leg SplineLeg(std::span<const Vec3> points, float speed, Ease ease);
    static Moment Evaluate(std::span<const Leg> legs, float time);
    static float TotalDuration(std::span<const Leg> legs);

    static Vec3 Flat(const Vec3& way); // its direction on the ground

    // The height of what a car could stand on there; neither truck nor car counts.
    static std::optional<float> GroundBelow(const Vec3& at, const SceneObject* truckRoot,
                                            const SceneObject* car);

    void Play(TruckPickupAnim& newOwner, const TowRoutes::Route& route);
    float Progress() const { return total > 0 ? std::min(time / total, 1.0f) : 0; }

protected:
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    static std::vector<Leg> BuildYard(const TowRoutes::Route& route, const Vec3& pick,
                                      const Vec3& pickForward);

    void ApplyPose(float at, bool live);
    void MoveCrane(const Moment& moment);
    void SetCrane(float angle);
    void PlaySound(const char* clip) const;
    Vec3 LookTarget() const;

    Ref<TruckPickupAnim> owner;
    Ref<AiTowingScript> towing;
    Ref<SceneObject> truck, crane, cam;
    Ref<AudioSource> engine;
    RollingWheels wheels;
    std::vector<Leg> legs;
    float time = 0;
    float total = 0;
    bool finished = false;
    Vec3 camLook{0}, camLookVelocity{0};
};

}
