/*
 * Keeps a list of all lifts, from which callers pick one by its state or its mechanic, and plays
 * the two animations that carry a car up and down. Whether a lift is down, or how long it still
 * rises, is read from the animation and not stored. While it comes down, each frame looks for
 * somebody beneath, and halts or resumes the animation accordingly. The base gets from here the
 * places for car, owner, truck and worker.
 */
#include "services/LiftStationSpot.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "player/HeroPlayerScript.h"
#include "services/MechanicController.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "ui/sound/GameAudio.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

KIND(Hearthforge::LiftStationSpot, Hearthforge::ServiceBay)
{
    FIELD(LiftAnimation);
    FIELD(UnlockLevel);
    FIELD(CarMechanic);
    FIELD(LockedCanvas);
    FIELD(GarageDoor);
    FIELD(CarSpot);
    FIELD(CharacterExitSpot);
    FIELD(TowTruckSpot);
    FIELD(liftSeconds);
    FIELD(upSound);
    FIELD(downSound);
    OPERATION(Pause);
    OPERATION(Resume);
}

namespace Hearthforge {

static constexpr const char *Up = "GarageLift", *Down = "GarageLiftDown"; // states of the animation

Ref<LiftStationSpot> LiftStationSpot::instance;
std::vector<Ref<LiftStationSpot>> LiftStationSpot::all;

// Goes through the lifts in the order of their creation and passes over references that have
// become empty.
template <class Test>
static LiftStationSpot* First(Test&& test)
{
    for (const Ref<LiftStationSpot>& lift : LiftStationSpot::all)
        if (lift && test(*lift))
            return lift.Get();
    return nullptr;
}

void LiftStationSpot::OnCreated()
{
    all.push_back(this);
    // The first lift serves as the chosen one until another is set.
    if (!instance)
        instance = this;
}

void LiftStationSpot::OnDestroyed()
{
    // This lift must be out of the list before a successor is taken from its front, or it could
    // choose itself.
    std::erase(all, Ref<LiftStationSpot>(this));
    if (!instance || instance == this)
        instance = all.empty() ? Ref<LiftStationSpot>() : all.front();
}

LiftStationSpot* LiftStationSpot::FirstFree()
{
    return First([](const LiftStationSpot& lift) { return !lift.currentCar; });
}

LiftStationSpot* LiftStationSpot::HudLift()
{
    return First([](const LiftStationSpot& lift) {
        const MechanicController* mechanic = lift.Mechanic();
        return mechanic && !mechanic->stopShowingCountdown;
    });
}

LiftStationSpot* LiftStationSpot::ForMechanic(const SceneObject* mechanic)
{
    // Without the test for null, a search for nobody would find a lift that has no mechanic.
    return First(
        [mechanic](const LiftStationSpot& lift) { return mechanic && lift.CarMechanic == mechanic; });
}

MechanicController* LiftStationSpot::Mechanic() const
{
    return CarMechanic ? CarMechanic->Get<MechanicController>() : nullptr;
}

SceneObject* LiftStationSpot::PaidAt(std::string_view deed) const
{
    // Nobody is paid for another deed, nor for a car that needs no repair.
    return deed == Deeds::Repair && ServicePrices::NeedsRepair(currentCar.Get()) ? CarMechanic.Get()
                                                                                 : nullptr;
}

void LiftStationSpot::OnCarCame(CarInfoRandomizer& car)
{
    GameCanvas& hud = *GameCanvas::Instance;
    if (!Progress::CanRepair.Exists() && Progress::Level() < UnlockLevel) {
        currentCar = {};
        static const char* const locked =
            "Repair Garage unlocks at level {0}! Please Come Back when you reach this level!";
        hud.Show_Warning_Not(Texts::Fill(Texts::GetOrTerm(locked), fmt::to_string(UnlockLevel)), false);
    } else if (ServicePrices::NeedsRepair(&car.Object())) {
        hud.Show_Warning_Not("You can exit the car and go speak with the Mechanic!", true);
    }
}

void LiftStationSpot::CheckStatus()
{
    Progress::CanRepair.Set(1);
    HudPart::Show(CarMechanic, true);
    HudPart::Show(LockedCanvas, false);
    HudPart::Show(GarageDoor, false);
}

ServiceBay::Plan LiftStationSpot::GetPlan() const
{
    // The two choices belong together: the exit spot standing in for a missing truck spot needs
    // the offset of 10.5 m, while a spot of its own needs none.
    return {.car = CarSpot,
            .owner = CharacterExitSpot,
            .truck = TowTruckSpot ? TowTruckSpot : CharacterExitSpot,
            .worker = CarMechanic,
            .besideTruckPlace = TowTruckSpot ? Vec3(0) : Vec3(-10.5f, 0, 0)};
}

// --- up and down -------------------------------------------------------------------------------------------

void LiftStationSpot::LiftUp()
{
    Move(Up, upSound);
}

void LiftStationSpot::LiftDown()
{
    Move(Down, downSound);
}

void LiftStationSpot::Move(const char* state, const std::shared_ptr<GameSound>& sound)
{
    // The sound is heard even from a lift without an animation.
    if (LiftAnimation)
        LiftAnimation->CrossFade(state, 0.1f);
    GameAudio::PlayAt(sound, Object().Position());
}

bool LiftStationSpot::IsDown() const
{
    // Any state but the two named ones counts as down, as does a lift without an animation. Up
    // never does, even when it has ended; Down does once its time reaches 1, so at 0.4 it is still
    // on its way.
    return !LiftAnimation || (LiftAnimation->CurrentState() != Up && (LiftAnimation->CurrentState() != Down ||
                                                                      LiftAnimation->NormalizedTime() >= 1));
}

// While it hung there, passers-by may have pushed it askew.
void LiftStationSpot::SetStraight(SceneObject& car) const
{
    // The cosine of about 5.7 degrees; a car turned less than that is left as it stands.
    constexpr float Straight = 0.995f;
    const SceneObject& spot = CarSpot ? *CarSpot : Object();
    if (glm::dot(car.Forward(), spot.Forward()) < Straight)
        CarSafety::SetDown(car, spot);
}

// It comes down on nobody's head, nor on another car.
void LiftStationSpot::OnFrame()
{
    // A paused lift is still in the state Down and short of its end, so the check goes on and
    // Resume follows as soon as the place is clear.
    const bool isComingDown = LiftAnimation && LiftAnimation->CurrentState() == Down && !IsDown();
    const bool isBlocked = isComingDown && HasRoomBeneath() && IsSomebodyBeneath();
    if (isComingDown)
        isBlocked ? Pause() : Resume();
    // Back to zero, so that the next blockage warns at once instead of waiting out the 8 seconds.
    if (!isBlocked)
        warnsAt = 0;
    else if (Clock::GameTime() >= warnsAt && IsPlayerNear()) {
        constexpr double Again = 8; // s: nothing else tells him why his car stays up there
        warnsAt = Clock::GameTime() + Again;
        GameCanvas::Instance->Show_Warning_Not("Step back: the lift is coming down!", false);
    }
}

// Others step aside by themselves.
bool LiftStationSpot::IsPlayerNear() const
{
    constexpr float Reach = 4;
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    return GameCanvas::Instance && hero && hero->Object().IsActive() &&
           glm::distance(hero->Object().Position(), Object().Position()) < Reach;
}

// Once there is none, whoever is so near stands beside the car: he has come for it, and would wait for ever.
bool LiftStationSpot::HasRoomBeneath() const
{
    constexpr float Room = 1.5f; // then a metre of it is left, and nobody stoops
    // Measured in the lift's own space, from its origin to that of the car. An empty lift has room
    // all the way down, so it keeps looking until the end.
    return !currentCar || Object().PointToLocal(currentCar->Position()).y > Room;
}

bool LiftStationSpot::IsSomebodyBeneath() const
{
    std::array<Collider*, 32> found;
    // The box reaches from 0.1 to 1.5 m above the lift's origin, and is 2.4 m wide and 5.4 m long.
    // It turns with the lift.
    const size_t count = Physics::OverlapBox(Object().PointToWorld({0, 0.8f, 0}), {1.2f, 0.7f, 2.7f},
                                             Object().Rotation(), found, {.layers = Layers::All});
    return std::any_of(found.begin(), found.begin() + count, [this](const Collider* each) {
        const Body* body = each->AttachedBody();
        const SceneObject& thing = body ? body->Object() : each->Object();
        // Walls and furniture without a body don't count. Nor do the car on the lift, its mechanic
        // and the parts of the lift itself, which would otherwise block it for good.
        return (body || each->IsCharacter()) && currentCar != &thing && CarMechanic != &thing &&
               !thing.IsBelow(Object());
    });
}

float LiftStationSpot::SecondsToTop() const
{
    const bool isRising = LiftAnimation && LiftAnimation->CurrentState() == Up;
    // A quarter of the way up, with 3.5 s for the whole, leaves about 2.6 s. The animation's time
    // can pass 1, hence the lower bound.
    return isRising ? liftSeconds * std::max(1 - LiftAnimation->NormalizedTime(), 0.0f) : 0;
}

// Lasts on the way up until Resume is called; on the way down OnFrame sets the speed anew in each
// frame.
void LiftStationSpot::Pause()
{
    if (LiftAnimation)
        LiftAnimation->speed = 0;
}

void LiftStationSpot::Resume()
{
    if (LiftAnimation)
        LiftAnimation->speed = 1;
}

}
