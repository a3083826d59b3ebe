#include "packages/vehicle/Powertrain.h"

#include "packages/vehicle/CarFigures.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

namespace {

constexpr float Gravity = 9.81f;
constexpr float Hundred = 100 / 3.6f;       // m/s
constexpr float RevsPerRadian = 9.5493f;    // a minute
constexpr float RollingResistance = 0.012f; // of the weight

// Looks for what makes a car do what its papers say.
struct Fitting {
    Powertrain& made;
    const CarFigures& figures;
    float wheelRadius, wheelbase;

    void ChooseGears();
    bool IsQuickEnough(float strength); // with so many times the torque on paper
    void MatchTopSpeed();
    bool ReachesHundredWithin(float seconds) const;
};

}

float Powertrain::TorqueShare(float revs) const
{
    if (isElectric)
        return revs <= peakRevs ? 1 : peakRevs / revs;
    if (revs < peakRevs) {
        const float missing = 1 - std::max(revs, 0.0f) / peakRevs;
        return 1 - 0.55f * missing * missing;
    }
    const float beyond = (revs - peakRevs) / (maxRevs - peakRevs);
    return 1 - 0.28f * beyond * beyond;
}

float Powertrain::Inertia(float ratio, float drivenWheels) const
{
    return WheelInertia + 0.0004f * maxTorque * ratio * ratio / drivenWheels;
}

// Close gears are skipped.
int Powertrain::GearAbove(int gear, float revs, float lowestRevs) const
{
    int next = std::min(gear + 1, int(ratios.size()) - 1);
    while (next + 1 < int(ratios.size()) &&
           revs * ratios[size_t(next + 1)] / ratios[size_t(gear)] > lowestRevs)
        ++next;
    return next;
}

int Powertrain::GearBelow(int gear, float revs, float highestRevs) const
{
    int next = gear;
    while (next > 0 && revs * ratios[size_t(next - 1)] / ratios[size_t(gear)] < highestRevs)
        --next;
    return next;
}

float Powertrain::LaunchRevs(float throttle) const
{
    return isElectric ? 0 : idleRevs + throttle * 0.4f * (maxRevs - idleRevs);
}

static Powertrain Fit(const CarFigures& figures, float wheelRadius, float wheelbase)
{
    Powertrain made;
    made.isElectric = figures.gears <= 1;
    made.maxTorque = figures.torque;
    // The revs at which that torque comes to that power.
    const float powerRevs = figures.power * 1000 / (0.88f * figures.torque) * RevsPerRadian;
    made.maxRevs = made.isElectric ? 3.2f * powerRevs : 1.1f * powerRevs;
    made.peakRevs = made.isElectric ? powerRevs : 0.62f * made.maxRevs;
    made.idleRevs = made.isElectric ? 0 : std::clamp(0.14f * made.maxRevs, 600.0f, 1000.0f);
    if (figures.drivenWheels == DrivenWheels::Front)
        made.frontShare = 0.6f;
    else if (figures.drivenWheels == DrivenWheels::Rear && figures.power > 0.2f * figures.mass)
        made.frontShare = 0.42f; // the engine sits behind the driver

    const float braking = Hundred * Hundred / 2 / figures.brakingDistance;
    const float turningMass = 4 * Powertrain::WheelInertia / (wheelRadius * wheelRadius);
    made.brakeTorque = (figures.mass + turningMass) * braking * wheelRadius;
    made.grip = std::max(1.08f * braking / Gravity, 0.8f);

    Fitting fitting{made, figures, wheelRadius, wheelbase};
    fitting.ChooseGears();
    // More or less torque than on paper, and better tyres where no torque would do.
    constexpr float TooStrong = 1.9f;
    for (int better = 0; better < 24; ++better) {
        float weakest = 0.4f, strongest = 2;
        for (int halving = 0; halving < 12 && weakest < TooStrong; ++halving) {
            const float strength = (weakest + strongest) / 2;
            (fitting.IsQuickEnough(strength) ? strongest : weakest) = strength;
        }
        if (weakest < TooStrong)
            break;
        made.pullingGrip *= 1.02f;
    }
    return made;
}

// Once for all cars with the same papers: it takes hundreds of trial runs.
Powertrain Powertrain::For(const CarFigures& figures, float wheelRadius, float wheelbase)
{
    static std::map<std::array<float, 10>, Powertrain> fitted;
    const auto [entry, isNew] = fitted.try_emplace(
        {figures.mass, figures.power, figures.torque, float(figures.gears), float(figures.drivenWheels),
         figures.topSpeed, figures.secondsToHundred, figures.brakingDistance, wheelRadius, wheelbase});
    if (isNew)
        entry->second = Fit(figures, wheelRadius, wheelbase);
    return entry->second;
}

void Fitting::ChooseGears()
{
    const int count = std::max(figures.gears, 1);
    const float top = 0.94f * made.maxRevs / RevsPerRadian * wheelRadius / (figures.topSpeed / 3.6f);
    // The fastest reach 100 km/h without a change.
    const float longest = figures.secondsToHundred < 4.5f ? figures.topSpeed / 106 : 100;
    const float spread =
        std::min({std::pow(float(count), 0.87f), longest, std::max(figures.topSpeed / 40, 1.5f)});
    for (int gear = 0; gear < count; ++gear)
        made.ratios.push_back(
            count == 1 ? top : top * std::pow(spread, float(count - 1 - gear) / float(count - 1)));
}

bool Fitting::IsQuickEnough(float strength)
{
    made.maxTorque = strength * figures.torque;
    MatchTopSpeed();
    return ReachesHundredWithin(figures.secondsToHundred);
}

// The wind takes all that is left of the engine's push at its top speed.
void Fitting::MatchTopSpeed()
{
    const float speed = figures.topSpeed / 3.6f;
    const float revs = speed / wheelRadius * made.ratios.back() * RevsPerRadian;
    const float push = made.maxTorque * made.TorqueShare(revs) * made.ratios.back() / wheelRadius;
    made.drag = std::max(push - RollingResistance * figures.mass * Gravity, 1.0f) / (speed * speed);
}

// It only goes straight on, with all the throttle its driven wheels bear.
bool Fitting::ReachesHundredWithin(float seconds) const
{
    constexpr float Step = 0.02f;
    constexpr float CenterHeight = 0.52f; // of the mass, above the road
    const float weight = figures.mass * Gravity;
    constexpr float ClutchDelay = 0.15f;
    float speed = 0, time = ClutchDelay, shifting = 0, push = 0;
    for (size_t gear = 0; speed < Hundred && time <= seconds; time += Step) {
        const float turning = speed / wheelRadius * made.ratios[gear] * RevsPerRadian;
        if (shifting <= 0 && turning > made.maxRevs - 100 && gear + 1 < made.ratios.size()) {
            gear = size_t(made.GearAbove(int(gear), turning, 0.65f * made.maxRevs));
            shifting = Powertrain::ShiftDelay + ClutchDelay;
        }
        shifting -= Step;
        const float moved = push * CenterHeight / wheelbase; // from the front axle to the rear
        const float driven = figures.drivenWheels == DrivenWheels::All ? weight
                             : figures.drivenWheels == DrivenWheels::Front
                                 ? weight * made.frontShare - moved
                                 : weight * (1 - made.frontShare) + moved;
        const float revs = std::max(turning, made.LaunchRevs(1));
        const float pulling =
            shifting > 0 ? 0 : made.maxTorque * made.TorqueShare(revs) * made.ratios[gear] / wheelRadius;
        const float resisting = made.drag * speed * speed + RollingResistance * weight;
        // What turns along costs the engine something, but not the tyres.
        const float turningMass =
            (3 * Powertrain::WheelInertia + made.Inertia(made.ratios[gear], 1)) / (wheelRadius * wheelRadius);
        const float byEngine = (pulling - resisting) / (figures.mass + turningMass);
        const float byTyres = (0.97f * made.grip * made.pullingGrip * driven - resisting) / figures.mass;
        const float gaining = std::min(byEngine, byTyres);
        push = std::max(gaining, 0.0f) * figures.mass;
        speed += gaining * Step;
    }
    return speed >= Hundred && time <= seconds;
}
