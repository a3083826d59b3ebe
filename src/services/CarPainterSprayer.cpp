/*
 * Moves the painter between standing places along one side of a car and lets him spray from each,
 * until End sends him back to his post. Begin stores the car, readies the gun and works out the
 * spots; from then on OnFrame advances the state in doing, from walking to turning to spraying and
 * on to the next spot. Each state leaves its goal in moveTarget or desiredRotation, and the next
 * begins once that goal is reached. While he sprays, aimPoint sweeps over the flank and the car's
 * paint is touched there.
 */
#include "services/CarPainterSprayer.h"

#include "engine/anim/Animator.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleEmitter.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarWear.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"

#include <algorithm>
#include <cmath>
#include <optional>

KIND(Hearthforge::CarPainterSprayer, Component)
{
    FIELD(sprayGunTemplate);
    FIELD(home);
    FIELD(triggerSound);
    FIELD(walkSpeed);
    FIELD(turnSpeed);
    FIELD(sideClearance);
    FIELD(spotsPerSide);
    FIELD(sprayTimePerSpot);
    FIELD(sprayLow);
    FIELD(sprayHigh);
    FIELD(sweepAlong);
    FIELD(sweepSpeed);
    FIELD(descendTime);
    FIELD(leanAngle);
    FIELD(twistFollow);
    FIELD(maxTwist);
    FIELD(armReach);
    FIELD(gripAlongPalm);
    FIELD(gripHeightOffset);
}

namespace Hearthforge {

static float LevelDistance(const Vec3& from, const Vec3& to)
{
    return std::hypot(to.x - from.x, to.z - from.z);
}

// Drops the height so that he stays upright. A direction that is nearly vertical has no heading
// left, and the fallback is used instead.
static Quat Level(const Vec3& direction, const Quat& fallback)
{
    const Vec3 level(direction.x, 0, direction.z);
    return glm::length(level) > 0.001f ? Space::LookAlong(level) : fallback;
}

void CarPainterSprayer::OnCreated()
{
    desiredRotation = Object().Rotation();
    // Taken once and used for every later step and spot, so the floor he walks on has to be level.
    groundY = Object().Position().y;
}

void CarPainterSprayer::OnDestroyed()
{
    // The gun is an object of its own, made in ShowGun, and would outlive him otherwise.
    if (gun)
        gun->Destroy();
}

void CarPainterSprayer::Begin(SceneObject* newCar, float jobSeconds)
{
    if (!newCar)
        return;
    car = newCar;
    seconds = jobSeconds;
    // The order matters: ShowGun collects the emitters that TintSpray colours, and both TintSpray
    // and BuildSpots read the car stored above.
    ShowGun();
    TintSpray();
    BuildSpots();
    step = 1;
    if (spots.empty())
        doing = Doing::Nothing;
    else
        GoToSpot(0);
}

// Before he goes he has a look at his work, if he stands before it.
void CarPainterSprayer::End()
{
    constexpr float Seconds = 1.9f;
    car = {};
    // On his way or while turning he has nothing to admire and goes home at once.
    if (doing != Doing::Spraying)
        return GoHome();
    SetSprayEmission(false);
    admiresFor = Seconds;
    doing = Doing::Admiring;
    if (Animator* body = Get<Animator>())
        body->CrossFade("Celebrate2", 0.3f);
}

// --- from spot to spot -------------------------------------------------------------------------------------

static std::optional<Bounds> BoundsOf(const SceneObject& car)
{
    // Stays empty if no active part has a mesh; BuildSpots then makes no spots and Begin does not
    // send him off.
    std::optional<Bounds> box;
    const Mat4 toCar = car.FromWorld();
    for (const MeshRenderer* part : car.GetAllBelow<MeshRenderer>()) {
        if (!part->mesh || !part->IsActiveAndEnabled())
            continue;
        // Boxes are joined in the car's own space, so that length and width stay true however the
        // car is turned in the bay.
        const Bounds shape = part->mesh->LocalBounds().Moved(toCar * part->Object().ToWorld());
        box = box ? box->Joined(shape) : shape;
    }
    return box;
}

void CarPainterSprayer::BuildSpots()
{
    constexpr float FromEnds = 0.2f;       // of the car's length, where he stands
    constexpr float SweepFromEnds = 0.15f; // metres
    spots.clear();
    const std::optional<Bounds> box = BoundsOf(*car);
    if (!box)
        return;
    const Vec3 middle = box->Center(), size = box->Size(), here = Object().Position();
    // 1 or -1 along the car's own x: the side on which his post lies or, without a post, the side
    // where he stands now.
    const float side = car->PointToLocal(home ? home->Position() : here).x >= middle.x ? 1.0f : -1.0f;
    const float flank = middle.x + side * size.x / 2;
    const auto heightAt = [&](float share) { return box->min.y + size.y * share; };
    for (int i = 0; i < std::max(spotsPerSide, 1); ++i) {
        // Three spots stand at 0.2, 0.5 and 0.8 of the length. A single one takes the middle,
        // which also avoids dividing by zero.
        const float share =
            spotsPerSide < 2 ? 0.5f : FromEnds + (1 - 2 * FromEnds) * float(i) / float(spotsPerSide - 1);
        const float z = box->min.z + size.z * share;
        SideSpot& next = spots.emplace_back();
        next.surface = car->PointToWorld({flank, heightAt((sprayLow + sprayHigh) / 2), z});
        next.feet = car->PointToWorld({flank + side * sideClearance, middle.y, z});
        next.feet.y = groundY;
        next.alongDir = Level(car->Forward(), Object().Rotation()) * Space::Forward;
        next.low = car->PointToWorld({0, heightAt(sprayLow), 0}).y;
        next.high = car->PointToWorld({0, heightAt(sprayHigh), 0}).y;
        // Keeps the sweep off the car's ends. On a car from z -2 to 2, the spot at -1.2 may go
        // 0.65 back and 3.05 forward. The limits at zero keep minAlong from exceeding maxAlong, as
        // std::clamp in Spray requires.
        next.minAlong = std::min(box->min.z + SweepFromEnds - z, 0.0f);
        next.maxAlong = std::max(box->max.z - SweepFromEnds - z, 0.0f);
    }
    // He starts at the nearer end, so that he need not walk past the car first.
    if (LevelDistance(here, spots.front().feet) > LevelDistance(here, spots.back().feet))
        std::ranges::reverse(spots);
}

void CarPainterSprayer::GoToSpot(size_t number)
{
    constexpr float FarthestFromHome = 10; // metres
    // Also ends the job if the car has vanished or been moved far from his post, so he does not
    // follow it.
    if (!car || (home && LevelDistance(car->Position(), home->Position()) > FarthestFromHome))
        return GoHome();
    spot = number;
    moveTarget = spots[spot].feet;
    doing = Doing::WalkingToCar;
}

void CarPainterSprayer::GoToNextSpot()
{
    // With step -1 at spot 0 the unsigned sum wraps to a huge number, so this one test catches
    // both ends. Three spots are visited as 0, 1, 2, 1, 0, 1 and so on.
    if (spot + size_t(step) >= spots.size()) // also below the first
        step = -step;
    GoToSpot(spots.size() > 1 ? spot + size_t(step) : spot);
}

void CarPainterSprayer::GoHome()
{
    SetSprayEmission(false);
    // Without a post he stays where he is, and Walk reports his arrival on the next frame.
    moveTarget = home ? home->Position() : Object().Position();
    doing = Doing::WalkingHome;
}

void CarPainterSprayer::OnFrame()
{
    constexpr float ArmsASecond = 3;
    const float frame = Clock::GameFrame();
    switch (doing) {
    case Doing::Nothing:
        break;
    case Doing::WalkingToCar:
        if (Walk(frame)) {
            FacePoint(spots[spot].surface);
            doing = Doing::TurningToCar;
        }
        break;
    case Doing::TurningToCar:
        if (IsFacing(2)) {
            // With untilTouch at zero the first touch of paint falls in the first frame of
            // spraying.
            sprayedFor = untilTouch = 0;
            doing = Doing::Spraying;
            SetSprayEmission(true);
        }
        break;
    case Doing::Spraying:
        Spray(frame);
        break;
    case Doing::Admiring:
        admiresFor -= frame;
        if (admiresFor <= 0)
            GoHome();
        break;
    case Doing::WalkingHome:
        if (Walk(frame)) {
            if (home)
                desiredRotation = Level(home->Forward(), desiredRotation);
            doing = Doing::TurningHome;
        }
        break;
    case Doing::TurningHome:
        if (IsFacing(1)) {
            doing = Doing::Nothing;
            if (gun)
                gun->SetActive(false);
        }
        break;
    }
    // Raises or lowers the arm over a third of a second, whatever the state changes to.
    armWeight = Space::MoveTowards(armWeight, doing == Doing::Spraying ? 1.0f : 0.0f, ArmsASecond * frame);
}

bool CarPainterSprayer::Walk(float frame)
{
    constexpr float Near = 0.05f, WidestTurn = 45;
    const Vec3 here = Object().Position();
    const Vec3 way(moveTarget.x - here.x, 0, moveTarget.z - here.z);
    const float metres = glm::length(way);
    // Snaps to the target when within 5 centimetres, which also keeps metres away from zero for
    // the division below.
    if (metres < Near) {
        Object().SetPosition({moveTarget.x, groundY, moveTarget.z});
        return true;
    }
    desiredRotation = Space::LookAlong(way);
    if (!IsFacing(WidestTurn))
        return false; // he turns first
    // The share of the way is capped at 1, so a long frame cannot carry him past the target.
    const Vec3 next = here + way * std::min(walkSpeed * frame / metres, 1.0f);
    Object().SetPosition({next.x, groundY, next.z});
    return false;
}

void CarPainterSprayer::FacePoint(const Vec3& point)
{
    // Only sets the wanted heading; IsFacing tells how far the body still is from it.
    desiredRotation = Level(point - Object().Position(), desiredRotation);
}

bool CarPainterSprayer::IsFacing(float degrees) const
{
    return Space::AngleBetween(Object().Rotation(), desiredRotation) <= degrees;
}

// --- spraying ----------------------------------------------------------------------------------------------

void CarPainterSprayer::Spray(float frame)
{
    // A car that vanishes in mid-spray also leaves through here, as GoToSpot then sends him home.
    if (sprayedFor >= sprayTimePerSpot || !car) {
        SetSprayEmission(false);
        return GoToNextSpot();
    }
    sprayedFor += frame;
    const SideSpot& at = spots[spot];
    const float along = std::clamp(sweepAlong * std::sin(sprayedFor * sweepSpeed), at.minAlong, at.maxAlong);
    // Rises from 0 to 1 and falls back, once in two descendTime. With 3.2 seconds it is 0 at the
    // start, 1 at 3.2 and 0.75 at 4, so the gun begins high, reaches the bottom and is a little
    // way up again when the spot ends.
    const float down = 1 - std::abs(std::fmod(sprayedFor / descendTime, 2.0f) - 1);
    aimPoint = at.surface + along * at.alongDir;
    aimPoint.y = at.high + (at.low - at.high) * Space::SmoothStep(down);
    FacePoint(at.surface);

    untilTouch -= frame;
    if (untilTouch <= 0)
        CoverPaint();
}

// Where the gun points the paint comes first; its mist settles on the roof and the far side.
void CarPainterSprayer::CoverPaint()
{
    constexpr float TouchesInAJob = 300, MostBetween = 0.4f; // seconds
    constexpr float Hit = 0.05f, Mist = 0.02f;               // of a coat, where there are that many
    // A job of 60 seconds gets a touch every 0.2 seconds at full strength. One of 600 would wait 2
    // seconds, so the gap is held to 0.4 and part falls to 0.2, which leaves the total about the
    // same.
    const float between = std::min(seconds / TouchesInAJob, MostBetween);
    const float part = between * TouchesInAJob / std::max(seconds, 1.0f);
    CarWear::Touch(car.Get(), aimPoint, 0.45f, PaintTrace::Done, Hit * part);
    CarWear::Touch(car.Get(), aimPoint, 0.8f, PaintTrace::Done, Mist * part, CarWear::Reach::AllRound);
    untilTouch = between;
}

// --- the gun -----------------------------------------------------------------------------------------------

void CarPainterSprayer::ShowGun()
{
    // Made once and kept for later jobs, so the emitters are not collected twice.
    if (!gun && sprayGunTemplate) {
        gun = sprayGunTemplate->Instantiate();
        gun->SetName("SprayGun (" + Object().Name() + ")");
        for (ParticleEmitter* spray : gun->GetAllBelow<ParticleEmitter>(true))
            sprays.push_back(spray);
        hiss = gun->GetBelow<AudioSource>(true).Get();
    }
    if (gun)
        gun->SetActive(true);
    SetSprayEmission(false);
}

void CarPainterSprayer::TintSpray()
{
    constexpr Color Unknown{0.8f, 0.8f, 0.85f, 1};
    constexpr float Whiter = 0.1f;
    const CarCustomization* custom = car->Get<CarCustomization>();
    const Material* paint = custom ? custom->BodyPaint() : nullptr;
    const Color mist = Mix(paint ? paint->GetColor(PropertyId("_BaseColor")) : Unknown, Color(), Whiter);
    // Only the hue is replaced; each emitter keeps its own alpha, and with it the fading between
    // start and end.
    for (const Ref<ParticleEmitter>& spray : sprays)
        for (Color* color : {&spray->startColor, &spray->endColor})
            *color = {mist.r, mist.g, mist.b, color->a};
}

void CarPainterSprayer::SetSprayEmission(bool isOn)
{
    // Has to be read before the loop below changes the emitters. Switching off what is already
    // off, as GoHome may do after Spray, then returns early without another trigger sound.
    const bool wasOn = std::ranges::any_of(sprays, &ParticleEmitter::IsPlaying);
    for (const Ref<ParticleEmitter>& spray : sprays)
        isOn ? spray->Play() : spray->Stop();
    if (isOn == wasOn)
        return;
    GameAudio::PlayAt(triggerSound, Object().Position());
    if (hiss)
        isOn ? hiss->Play() : hiss->Stop();
}

}
