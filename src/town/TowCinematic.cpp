#include "town/TowCinematic.h"

#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Tint.h"
#include "packages/sky/DaySky.h"
#include "town/AiTowingScript.h"
#include "town/TruckPickupAnim.h"

#include <algorithm>
#include <array>
#include <cmath>

KIND(Hearthforge::TowCinematic, Component)
{
    ORDER(1); // the car hangs behind the truck by then
}

namespace Hearthforge {

static constexpr float ApproachLength = 22;
static constexpr float StopPastDriveway = 9, ExitCurveEnd = 12; // from the road point
static constexpr float LeaveLength = 22;
static constexpr float CruiseSpeed = 11, ReverseSpeed = 4, YardSpeed = 10; // m/s
static constexpr float HookSeconds = 1.4f, CraneSeconds = 0.8f, HookedAfter = 0.6f;
static constexpr float FrontAxle = 1.79f, RearAxle = 1.94f; // metres from the truck's origin
static constexpr float CraneUp = 228.8f, CraneDown = 78.8f; // degrees

// --- the way -----------------------------------------------------------------------------------------------

Vec3 TowCinematic::Flat(const Vec3& way)
{
    const Vec3 level(way.x, 0, way.z);
    return glm::dot(level, level) > 1e-6f ? glm::normalize(level) : Space::Forward;
}

static Vec3 Hermite(const TowCinematic::Leg& leg, float u)
{
    const float u2 = u * u, u3 = u2 * u;
    return (2 * u3 - 3 * u2 + 1) * leg.p0 + (u3 - 2 * u2 + u) * leg.m0 + (3 * u2 - 2 * u3) * leg.p1 +
           (u3 - u2) * leg.m1;
}

static Vec3 HermiteTangent(const TowCinematic::Leg& leg, float u)
{
    const float u2 = u * u;
    return (6 * u2 - 6 * u) * leg.p0 + (3 * u2 - 4 * u + 1) * leg.m0 + (6 * u - 6 * u2) * leg.p1 +
           (3 * u2 - 2 * u) * leg.m1;
}

static float Length(const TowCinematic::Leg& leg)
{
    constexpr int Pieces = 20;
    float length = 0;
    for (int i = 0; i < Pieces; ++i)
        length += glm::distance(Hermite(leg, float(i) / Pieces), Hermite(leg, float(i + 1) / Pieces));
    return length;
}

static TowCinematic::Leg Pause(const Vec3& place, const Vec3& heading, float seconds)
{
    return {.p0 = place, .m0 = heading, .duration = seconds, .wait = true};
}

// From one heading to another, in a wider bend the farther it is.
static TowCinematic::Leg Bend(const Vec3& from, const Vec3& heading, const Vec3& to, const Vec3& endHeading)
{
    const float reach = 1.1f * glm::distance(from, to);
    return {.p0 = from, .p1 = to, .m0 = heading * reach, .m1 = endHeading * reach};
}

static TowCinematic::Leg BackUp(const Vec3& from, const Vec3& heading, const Vec3& to, const Vec3& endHeading)
{
    TowCinematic::Leg leg = Bend(from, -heading, to, -endHeading);
    leg.duration = std::max(1.5f * Length(leg) / ReverseSpeed, 2.5f);
    leg.ease = TowCinematic::Ease::InOut;
    leg.reverse = true;
    return leg;
}

static TowCinematic::Leg HookPause(const Vec3& place, const Vec3& heading)
{
    TowCinematic::Leg leg = Pause(place, heading, HookSeconds);
    leg.hook = true;
    return leg;
}

static TowCinematic::Leg PullOut(TowCinematic::Leg leg, float speed)
{
    leg.duration = 2 * Length(leg) / speed;
    leg.ease = TowCinematic::Ease::In;
    return leg;
}

static TowCinematic::Leg Straight(const Vec3& from, const Vec3& way, float seconds, TowCinematic::Ease ease)
{
    return {.p0 = from, .p1 = from + way, .m0 = way, .m1 = way, .duration = seconds, .ease = ease};
}

std::vector<TowCinematic::Leg> TowCinematic::Build(const TowRoutes::Route& route, const Vec3& towPoint,
                                                   float towDistance)
{
    const Vec3 forward = Flat(route.carForward), along = Flat(route.roadDirection);
    const bool hasPick = glm::dot(route.pickForward, route.pickForward) > 0.01f;
    const Vec3 pickForward = hasPick ? Flat(route.pickForward) : forward;
    // Where the truck stands when its hook is before the car.
    const Vec3 toHook = Space::LookAlong(pickForward) * Vec3(towPoint.x, 0, towPoint.z);
    const Vec3 pick = route.carPosition + forward * towDistance - toHook;
    if (route.UsesYardPaths())
        return BuildYard(route, pick, pickForward);

    const Vec3 stop = route.roadPoint + along * StopPastDriveway,
               exit = route.roadPoint + along * ExitCurveEnd;
    return {Straight(stop - along * ApproachLength, along * ApproachLength, 4, Ease::Out),
            Pause(stop, along, 0.3f),
            BackUp(stop, along, pick, forward),
            HookPause(pick, forward),
            PullOut(Bend(pick, forward, exit, along), CruiseSpeed),
            Straight(exit, along * LeaveLength, LeaveLength / CruiseSpeed, Ease::Linear)};
}

std::vector<TowCinematic::Leg> TowCinematic::BuildYard(const TowRoutes::Route& route, const Vec3& pick,
                                                       const Vec3& pickForward)
{
    const Vec3 along = Flat(route.roadDirection), stop = route.approachPath.back();
    std::vector<Leg> legs{SplineLeg(route.approachPath, YardSpeed, Ease::Out), Pause(stop, along, 0.3f),
                          BackUp(stop, along, pick, pickForward), HookPause(pick, pickForward)};
    std::vector<Vec3> leave = route.leavePath;
    if (route.leaveFromCar)
        leave.front() = pick;
    else
        legs.push_back(PullOut(Bend(pick, pickForward, stop, along), YardSpeed));
    legs.push_back(SplineLeg(leave, YardSpeed, Ease::Linear));
    return legs;
}

// A smooth line through all points.
TowCinematic::Leg TowCinematic::SplineLeg(std::span<const Vec3> points, float speed, Ease ease)
{
    constexpr int Samples = 12;
    Leg leg{.ease = ease};
    const size_t last = points.size() - 1;
    for (size_t i = 0; i < last; ++i) {
        const Vec3 &before = points[i > 0 ? i - 1 : 0], &from = points[i], &to = points[i + 1],
                   &after = points[std::min(i + 2, last)];
        for (int j = 0; j < Samples; ++j) {
            const float f = float(j) / Samples;
            leg.spline.push_back(0.5f * (2.0f * from + (to - before) * f +
                                         (2.0f * before - 5.0f * from + 4.0f * to - after) * (f * f) +
                                         (3.0f * from - before - 3.0f * to + after) * (f * f * f)));
        }
    }
    leg.spline.push_back(points[last]);

    leg.splineDistance.push_back(0);
    for (size_t i = 1; i < leg.spline.size(); ++i) {
        const Vec3 way = leg.spline[i] - leg.spline[i - 1];
        leg.splineDistance.push_back(leg.splineDistance.back() + glm::length(Vec2(way.x, way.z)));
    }
    leg.p0 = leg.spline[0];
    leg.m0 = Flat(leg.spline[1] - leg.spline[0]);
    leg.duration = (ease == Ease::Linear ? 1.0f : 2.0f) * leg.splineDistance.back() / speed;
    return leg;
}

float TowCinematic::TotalDuration(std::span<const Leg> legs)
{
    float seconds = 0;
    for (const Leg& leg : legs)
        seconds += leg.duration;
    return seconds;
}

// --- where the truck is at a time --------------------------------------------------------------------------

static float Eased(TowCinematic::Ease ease, float part)
{
    switch (ease) {
    case TowCinematic::Ease::In:
        return part * part;
    case TowCinematic::Ease::Out:
        return 1 - (1 - part) * (1 - part);
    case TowCinematic::Ease::InOut:
        return Space::SmoothStep(part);
    case TowCinematic::Ease::Linear:
        break;
    }
    return part;
}

static std::pair<Vec3, Vec3> OnSpline(const TowCinematic::Leg& leg, float part)
{
    const std::vector<float>& distances = leg.splineDistance;
    const float wanted = part * distances.back();
    const auto found = std::lower_bound(distances.begin() + 1, distances.end() - 1, wanted);
    const size_t next = size_t(found - distances.begin());
    const Vec3 &from = leg.spline[next - 1], &to = leg.spline[next];
    const float length = distances[next] - distances[next - 1];
    const float share = length > 1e-5f ? std::clamp((wanted - distances[next - 1]) / length, 0.0f, 1.0f) : 0;
    return {glm::mix(from, to, share), TowCinematic::Flat(to - from)};
}

TowCinematic::Moment TowCinematic::Evaluate(std::span<const Leg> legs, float time)
{
    const Leg* leg = &legs[0];
    while (time > leg->duration && leg != &legs.back())
        time -= (leg++)->duration;
    time = std::min(time, leg->duration);
    if (leg->wait)
        return {leg->p0, Flat(leg->m0), leg, time};
    const float part = leg->duration > 0 ? std::clamp(time / leg->duration, 0.0f, 1.0f) : 1;
    const float u = Eased(leg->ease, part);
    const auto [position, tangent] =
        leg->spline.empty() ? std::pair(Hermite(*leg, u), Flat(HermiteTangent(*leg, u))) : OnSpline(*leg, u);
    return {position, leg->reverse ? -tangent : tangent, leg, time};
}

std::optional<float> TowCinematic::GroundBelow(const Vec3& at, const SceneObject* truckRoot,
                                               const SceneObject* car)
{
    constexpr float Above = 2, Depth = 8;
    static const uint32_t layers = Layers::ForRays & ~Layers::Mask({"Character"}); // it climbs nobody
    std::array<RayHit, 16> hits;
    const size_t count = Physics::RayAll(at + Space::Up * Above, -Space::Up, Depth, hits, {.layers = layers});
    std::optional<float> highest;
    for (const RayHit& hit : std::span(hits).first(count)) {
        const SceneObject& met = hit.collider->Object();
        if ((!truckRoot || !met.IsBelow(*truckRoot)) && (!car || !met.IsBelow(*car)))
            highest = std::max(highest.value_or(hit.point.y), hit.point.y);
    }
    return highest;
}

void TowCinematic::ApplyPose(float at, bool live)
{
    const Moment moment = Evaluate(legs, at);
    SceneObject& root = Object();
    const SceneObject* car = owner->currentCar.Get();
    Vec3 front = moment.position + moment.heading * FrontAxle,
         rear = moment.position - moment.heading * RearAxle;
    const auto frontGround = GroundBelow(front, &root, car), rearGround = GroundBelow(rear, &root, car);
    front.y = frontGround.value_or(rearGround.value_or(moment.position.y));
    rear.y = rearGround.value_or(front.y);
    const Vec3 along = glm::normalize(front - rear);
    root.SetPositionAndRotation(rear + along * RearAxle, Space::LookAlong(along));
    if (live)
        MoveCrane(moment);
}

void TowCinematic::MoveCrane(const Moment& moment)
{
    if (moment.leg->hook) {
        if (moment.legTime <= Clock::GameFrame())
            PlaySound("lift-down");
        if (moment.legTime >= HookedAfter && !towing->IsHooked()) {
            towing->HookNow();
            PlaySound("tool-down1");
        }
        SetCrane(glm::mix(CraneUp, CraneDown, std::min(moment.legTime / CraneSeconds, 1.0f)));
    } else if (towing->IsHooked())
        SetCrane(CraneDown);
}

void TowCinematic::PlaySound(const char* clip) const
{
    if (engine)
        engine->PlayOneShot(Content::Load<AudioClip>(clip));
}

void TowCinematic::SetCrane(float angle)
{
    if (!crane)
        return;
    const Vec3 euler = Space::ToEuler(crane->LocalRotation());
    crane->SetLocalRotation(Space::FromEuler({euler.x, euler.y, angle}));
    if (SceneObject* hook = crane->FindBelow("Hook"))
        hook->SetRotation(Object().Rotation()); // it hangs
}

// --- the scene ---------------------------------------------------------------------------------------------

static void LightLamps(const SceneObject& truck)
{
    const auto sky = Find::First<DaySky>();
    const float glow = sky && sky->Darkness() > 0.4f ? 1 : 0;
    truck.FindBelow("Beams")->SetActive(glow > 0);
    for (Tint* tint : truck.GetAllBelow<Tint>())
        if (tint->property == "_GlowColor") {
            tint->color = {glow, glow, glow, 1};
            tint->Apply();
        }
}

void TowCinematic::Play(TruckPickupAnim& newOwner, const TowRoutes::Route& route)
{
    owner = &newOwner;
    SceneObject& root = Object();
    root.SetParent(nullptr);
    root.SetPositionAndRotation(Vec3(0), Quat(1, 0, 0, 0));
    truck = root.FindChild("towtruck_Rebuilt");
    truck->SetLocalPose({});
    crane = truck->FindPath("ROOT_towtruck/ROOT_nub/crane_pivot").Get();
    SetCrane(CraneUp);
    LightLamps(*truck);
    wheels = RollingWheels(*truck, 0.43f);
    engine = truck->Get<AudioSource>().Get();

    towing = root.GetBelow<AiTowingScript>(true);
    towing->autoHook = false;
    towing->towDistance = owner->CarFrontDistance + 0.35f;
    towing->carBottomOffset = owner->CarBottomOffset;
    legs = Build(route, truck->PointToLocal(towing->towPoint->Position()), towing->towDistance);
    total = TotalDuration(legs);

    constexpr float Step = 0.25f;
    for (float at = 0; at <= total; at += Step) {
        ApplyPose(at, false);
        owner->ClearAroundCurrentPose();
    }
    ApplyPose(0, false);

    camLook = LookTarget();
    if (SceneObject* camera = root.FindChild("Camera (1)")) {
        cam = camera;
        camera->SetParent(nullptr);
        camera->SetPositionAndRotation(route.cameraPosition,
                                       Space::LookAlong(camLook - route.cameraPosition));
    }
}

void TowCinematic::OnFrame()
{
    if (legs.empty() || finished)
        return;
    time += Clock::GameFrame();
    const Vec3 before = Object().Position();
    ApplyPose(time, true);
    wheels.Follow(Object());
    if (engine)
        engine->pitch =
            0.6f + 0.05f * glm::distance(before, Object().Position()) / std::max(Clock::GameFrame(), 0.001f);
    if (time < total)
        return;
    finished = true;
    owner->SendCarToDealership();
}

void TowCinematic::OnLateFrame()
{
    if (!cam || legs.empty())
        return;
    // As fast as it can turn without swinging past.
    constexpr float Rate = 2 / 0.35f;
    const float seconds = Clock::GameFrame();
    const Vec3 target = LookTarget(), away = camLook - target;
    const Vec3 push = (camLookVelocity + away * Rate) * seconds;
    const float left = std::exp(-Rate * seconds);
    camLook = target + (away + push) * left;
    camLookVelocity = (camLookVelocity - push * Rate) * left;
    cam->SetRotation(Space::LookAlong(camLook - cam->Position()));
}

void TowCinematic::OnDestroyed()
{
    if (cam)
        cam->Destroy();
}

Vec3 TowCinematic::LookTarget() const
{
    const Vec3 at = Object().Position();
    const Vec3 car = owner->currentCar ? owner->currentCar->Position() : at;
    return at + 0.35f * (car - at) + Space::Up;
}

}
