// Work on a car that takes its time: a repair, a coat of paint, the automatic wash, fitting parts.
//
// It begins when it is paid, and from then on holds its car, wherever that is. Its time runs once somebody
// works. Time or an instant finish ends it, and that once.
#pragma once

#include "engine/core/Ref.h"
#include "hud/ShowsProgress.h"

#include <cstdint>

class SceneObject;

namespace Hearthforge {

class CarInfoRandomizer;
class GameCanvas;

class TimedJob : public ShowsProgress {
public:
    // What tells one kind from another.
    struct Terms {
        const char* title; // on the progress bar
        const char* held;  // the term that tells why the car can't be used
        bool CarInfoRandomizer::*isUnderIt;
        void (GameCanvas::*ShowButtons)(); // that finish it at once
        void (GameCanvas::*HideButtons)();
    };

    float JobRemaining = 0;             // seconds
    virtual float JobTotal() const = 0; // seconds, fixed when it is paid
    float PartDone() const { return JobTotal() > 0 ? 1 - JobRemaining / JobTotal() : 1; }

    SceneObject* HeldCar() const { return heldCar.Get(); }
    const char* WhyHeld() const { return terms.held; }
    bool IsUnderWay() const { return phase == Phase::Paid || phase == Phase::Working; }
    void ForceGoHome(); // the job is done at once

protected:
    explicit TimedJob(const Terms& itsTerms) : terms(itsTerms) {}
    ~TimedJob() = default;

    void Begin(SceneObject& car); // paid
    void Work();                  // from now on its time runs
    void Advance();               // in each frame

    virtual void OnWorked(float /*part*/) {} // 0 to 1, in each frame of work
    virtual void OnDone(bool isEarly) = 0;   // if this fails, it isn't done

    // The car may be held for longer, as by a lift that comes down.
    virtual float SecondsToFree() const { return 0; }
    virtual bool CanBeFreed() const { return true; } // by then
    virtual void OnFreed(SceneObject* /*car*/) {}

    void OnProgressShown(bool isShown) override;

private:
    enum class Phase : uint8_t { None, Paid, Working, Freeing };

    void End(bool isEarly);
    SceneObject* Release(); // the car that was held

    const Terms& terms;
    Ref<SceneObject> heldCar;
    float secondsToFree = 0;
    Phase phase = Phase::None;
};

}
