#include "minigames/road/TurnSignals.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "packages/vehicle/CarController.h"

#include <cmath>

KIND(TurnSignals, Component)
{
    FIELD(left);
    FIELD(right);
    OPERATION(SignalLeft);
    OPERATION(SignalRight);
}

static int32_t direction = 0;

int32_t TurnSignals::Direction()
{
    return direction;
}

static float Heading()
{
    const CarController* car = CarController::ActivePlayerCar.Get();
    return car ? Space::YawTowards(car->Object().Forward()) : 0;
}

void TurnSignals::Signal(int32_t to)
{
    direction = direction == to ? 0 : to;
    blinksFor = turned = 0;
    yaw = Heading();
}

void TurnSignals::OnDisabled()
{
    direction = 0;
}

void TurnSignals::OnFrame()
{
    constexpr float Period = 0.8f, Bend = 60; // seconds; degrees after which it has done its work
    constexpr Color Lit{1, 0.66f, 0.1f, 1}, Dark{1, 1, 1, 0.45f};
    const float heading = Heading();
    turned += Space::DeltaAngle(yaw, heading);
    yaw = heading;
    if (direction != 0 && turned * float(direction) > Bend)
        direction = 0;

    const bool wasLit = std::fmod(blinksFor, Period) < Period / 2;
    blinksFor += Clock::GameFrame();
    const bool isLit = std::fmod(blinksFor, Period) < Period / 2;
    if (direction != 0 && isLit != wasLit)
        if (AudioSource* relay = Get<AudioSource>())
            relay->Play();
    left->SetColor(direction < 0 && isLit ? Lit : Dark);
    right->SetColor(direction > 0 && isLit ? Lit : Dark);
}
