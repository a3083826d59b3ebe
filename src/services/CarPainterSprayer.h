// Lets the painter walk along a car, stop at a few spots and spray it, until he may go back to his post.
//
// It only shows the work: the paint is the car's since it was paid.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <memory>
#include <vector>

class Animator;
class AudioSource;
class ParticleEmitter;
struct GameSound;

namespace Hearthforge {

class CarPainterSprayer final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> sprayGunTemplate;
    Ref<SceneObject> home; // his post: he works on the side that faces it
    std::shared_ptr<GameSound> triggerSound;

    float walkSpeed = 0.9f; // metres a second
    float turnSpeed = 360;  // degrees a second

    float sideClearance = 0.65f; // metres between his feet and the car
    int32_t spotsPerSide = 3;
    float sprayTimePerSpot = 4;                // seconds
    float sprayLow = 0.45f, sprayHigh = 0.85f; // of the car's height
    float sweepAlong = 0.8f;                   // metres to either side
    float sweepSpeed = 2.4f;                   // radians a second
    float descendTime = 3.2f;                  // seconds from high to low

    float leanAngle = 26;        // degrees by which his back bends
    float twistFollow = 0.6f;    // how much of the way to the side it turns
    float maxTwist = 35;         // degrees
    float armReach = 0.95f;      // of the arm's length
    float gripAlongPalm = 0.65f; // where the handle lies: 0 the wrist, 1 the knuckles
    float gripHeightOffset = 0;  // metres

    void Begin(SceneObject* newCar, float jobSeconds);
    void End();
    bool IsBusy() const { return doing != Doing::Nothing; }

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    enum class Doing : uint8_t {
        Nothing,
        WalkingToCar,
        TurningToCar,
        Spraying,
        Admiring,
        WalkingHome,
        TurningHome
    };

    // Where he stands, and what he sprays from there.
    struct SideSpot {
        Vec3 feet{0}, surface{0}, alongDir{0};
        float low = 0, high = 0;          // heights in the world
        float minAlong = 0, maxAlong = 0; // metres from the surface's point
    };
    void BuildSpots();

    void GoToSpot(size_t number);
    void GoToNextSpot();
    void GoHome();
    bool Walk(float seconds); // true: he is there
    void FacePoint(const Vec3& point);
    bool IsFacing(float degrees) const;
    void Spray(float seconds);
    void CoverPaint();

    void ShowGun();
    void TintSpray();
    void SetSprayEmission(bool isOn);

    void BendAndTwistBack(Animator& body) const;
    void AimArm(Animator& body) const;
    void PlaceGunInFist(Animator& body);

    Doing doing = Doing::Nothing;
    Ref<SceneObject> car;
    float seconds = 0; // of the whole job
    std::vector<SideSpot> spots;
    size_t spot = 0;
    int step = 1; // to the next spot

    Vec3 moveTarget{0};
    Quat desiredRotation{1, 0, 0, 0};
    float groundY = 0;

    Ref<SceneObject> gun;
    std::vector<Ref<ParticleEmitter>> sprays;
    Ref<AudioSource> hiss;
    float sprayedFor = 0; // seconds, at this spot
    float untilTouch = 0;
    float admiresFor = 0;
    Vec3 aimPoint{0};
    float armWeight = 0; // 0 while he walks, 1 while he sprays
};

}
