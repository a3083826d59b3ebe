#include "services/GantryRide.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "hud/HudPart.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarWashGantryFX.h"
#include "services/TimedJob.h"
#include "state/cars/CarWear.h"

#include <algorithm>
#include <iterator>

KIND(Hearthforge::GantryRide, Component)
{
    FIELD(reach);
    FIELD(passes);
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

constexpr float FastestRoll = 2.5f; // metres a second: home from a wash that ended early

}

void GantryRide::OnCreated()
{
    home = Object().LocalPosition();
}

void GantryRide::OnFrame()
{
    AutomaticCarWashTrigger* bay = AutomaticCarWashTrigger::instance.Get();
    const TimedJob* job = bay ? bay->Job() : nullptr;
    const bool isWashing = job && job->IsUnderWay();
    const float done = isWashing ? job->PartDone() * float(std::size(ride)) : 0;
    Begin(isWashing ? std::min(size_t(done), std::size(ride) - 1) : Rests);

    const float way = Space::SmoothStep(done - float(pass));
    const Vec3 goal = home + reach * (pass % 2 == 0 ? way : 1 - way);
    const Vec3 left = goal - Object().LocalPosition();
    const float step = FastestRoll * Clock::GameFrame(), length = glm::length(left);
    if (length > 0)
        Object().SetLocalPosition(Object().LocalPosition() + left * std::min(step / length, 1.0f));
    if (isWashing && job->HeldCar())
        WorkOn(*job->HeldCar());
}

void GantryRide::Begin(size_t newPass)
{
    if (std::exchange(pass, newPass) == newPass)
        return;
    for (size_t i = 0; i < passes.size(); ++i)
        HudPart::Show(passes[i], i == pass);
    if (CarWashGantryFX* brushes = Get<CarWashGantryFX>()) {
        brushes->scrubs = pass < Rests && ride[pass].scrubs;
        brushes->rinses = pass < Rests && ride[pass].rinses;
    }
}

// From one sill over the roof to the other, as the paint remembers it.
void GantryRide::WorkOn(SceneObject& car) const
{
    constexpr int EachSide = 3;
    constexpr float Apart = 35, Reach = 0.45f; // degrees, metres
    const CarWashGantryFX::Axes axes = Get<CarWashGantryFX>()->GetAxes();
    const auto extent = CarWashGantryFX::CarExtent(car, axes);
    if (!extent || extent->minL > Reach || extent->maxL < -Reach)
        return;
    const float height = extent->maxY - extent->minY, halfWidth = (extent->maxA - extent->minA) / 2;
    Vec3 middle = axes.centre + axes.across * (extent->minA + halfWidth);
    middle.y = extent->minY + 0.3f * height;
    const auto leave = [&](PaintTrace trace, float amount) {
        for (int i = -EachSide; amount != 0 && i <= EachSide; ++i) {
            const float turn = glm::radians(Apart * float(i));
            const Vec3 place =
                axes.across * (halfWidth * std::sin(turn)) + Space::Up * (0.7f * height * std::cos(turn));
            CarWear::Touch(&car, middle + place, Reach, trace, amount * Clock::GameFrame());
        }
    };
    leave(PaintTrace::Washed, ride[pass].washed);
    leave(PaintTrace::Foam, ride[pass].foam);
    leave(PaintTrace::Wet, ride[pass].wet);
}

}
