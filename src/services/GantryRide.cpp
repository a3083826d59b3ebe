#include "services/GantryRide.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleEmitter.h"
#include "hud/HudPart.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarExtent.h"
#include "services/CarWashGantryFX.h"
#include "services/TimedJob.h"
#include "state/cars/CarWear.h"

#include <algorithm>
#include <cmath>
#include <iterator>

KIND(Hearthforge::GantryRide, Component)
{
    FIELD(reach);
    FIELD(passes);
    FIELD(roofArms);
    FIELD(drops);
}

namespace Hearthforge {

namespace {

struct Pass {
    bool scrubs, rinses;
    float washed, foam, wet; // that it leaves on the paint in a second; 1 is all there can be
};

constexpr Pass ride[]{
    {.scrubs = false, .rinses = false, .washed = 0, .foam = 5, .wet = 5},  // soap
    {.scrubs = true, .rinses = false, .washed = 5, .foam = 2, .wet = 0},   // brushes
    {.scrubs = false, .rinses = true, .washed = 5, .foam = -5, .wet = 5},  // water
    {.scrubs = false, .rinses = false, .washed = 0, .foam = -5, .wet = -5} // air
};

constexpr float Margin = 0.45f; // metres that it works before and behind itself

}

void GantryRide::OnCreated()
{
    home = Object().LocalPosition();
    if (roofArms)
        roofRest = roofArms->LocalPosition().y;
}

void GantryRide::OnFrame()
{
    AutomaticCarWashTrigger* bay = AutomaticCarWashTrigger::instance.Get();
    const TimedJob* job = bay ? bay->Job() : nullptr;
    const bool isWashing = job && job->IsUnderWay();
    const float done = isWashing ? job->PartDone() * float(std::size(ride)) : 0;
    Begin(isWashing ? std::min(size_t(done), std::size(ride) - 1) : Rests);

    const float way = Space::SmoothStep(done - float(pass));
    RollTo(home + reach * (pass % 2 == 0 ? way : 1 - way));

    SceneObject* car = isWashing ? job->HeldCar() : nullptr;
    LowerRoofBrush(car);
    const GantryAxes axes = Get<CarWashGantryFX>()->Axes();
    const auto extent = car ? CarExtent::Of(*car, axes) : std::nullopt;
    const bool isOverCar = extent && extent->minL < Margin && extent->maxL > -Margin;
    Spray(isOverCar);
    if (isOverCar) {
        Treat(*car, axes.centre);
        PlaceDrops(*car);
    }
}

void GantryRide::RollTo(const Vec3& goal) const
{
    constexpr float Fastest = 2.5f; // metres a second: home from a wash that ended early
    const Vec3 left = goal - Object().LocalPosition();
    const float step = Fastest * Clock::GameFrame(), length = glm::length(left);
    if (length > 0)
        Object().SetLocalPosition(Object().LocalPosition() + left * std::min(step / length, 1.0f));
}

void GantryRide::Begin(size_t newPass)
{
    if (std::exchange(pass, newPass) == newPass)
        return;
    spray.clear();
    for (size_t i = 0; i < passes.size(); ++i) {
        HudPart::Show(passes[i], i == pass);
        if (passes[i] && i == pass)
            for (ParticleEmitter* each : passes[i]->GetAllBelow<ParticleEmitter>())
                spray.emplace_back(each);
    }
    CarWashGantryFX& brushes = *Get<CarWashGantryFX>();
    brushes.scrubs = pass < Rests && ride[pass].scrubs;
    brushes.rinses = pass < Rests && ride[pass].rinses;
    for (const Ref<SceneObject>& pivot : {brushes.leftPivot, brushes.rightPivot})
        if (Collider* solid = pivot->Get<Collider>())
            solid->SetEnabled(pass < Rests); // they push people aside, but nobody has to walk round them
}

// What falls already finishes its way before the next pass begins.
void GantryRide::Spray(bool isOverCar) const
{
    for (const Ref<ParticleEmitter>& each : spray)
        isOverCar ? each->Play() : each->Stop();
}

// What lies so far around, from above: its edges are as round as that.
static std::optional<float> TopOf(const SceneObject& car, const Vec3& place, float radius)
{
    std::optional<float> top;
    for (const Collider* part : car.Get<Body>()->Colliders()) {
        const Bounds box = part->WorldBounds();
        const float left = radius * radius - box.SquareDistance({place.x, box.max.y, place.z});
        if (left > 0)
            top = std::max(top.value_or(box.max.y), box.max.y + std::sqrt(left));
    }
    return top;
}

void GantryRide::LowerRoofBrush(const SceneObject* car) const
{
    constexpr float Radius = 0.30f, Speed = 1.2f; // metres, as far as it doesn't give way; metres a second
    if (!roofArms)
        return;
    Vec3 place = roofArms->Position();
    const float rest = roofArms->Parent()->PointToWorld({0, roofRest, 0}).y;
    const std::optional<float> touching =
        car && ride[pass].scrubs ? TopOf(*car, place, Radius) : std::nullopt;
    place.y = Space::MoveTowards(place.y, touching.value_or(rest), Speed * Clock::GameFrame());
    roofArms->SetPosition(place);
}

// They flee before the air.
void GantryRide::PlaceDrops(const SceneObject& car) const
{
    Vec3 place = drops->Position();
    place.y = TopOf(car, place, 0.1f).value_or(place.y);
    drops->SetPosition(place);
}

void GantryRide::Treat(SceneObject& car, const Vec3& middle) const
{
    const auto leave = [&](PaintTrace trace, float aSecond) {
        if (aSecond != 0)
            CarWear::Touch(&car, middle, Margin, trace, aSecond * Clock::GameFrame(),
                           CarWear::Reach::AllRound);
    };
    leave(PaintTrace::Washed, ride[pass].washed);
    leave(PaintTrace::Foam, ride[pass].foam);
    leave(PaintTrace::Wet, ride[pass].wet);
}

}
