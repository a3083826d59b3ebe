// Work that goes on as long as a tool touches a car: washing, polishing, the flow of fuel.
//
// It begins anew with another car, and on the same one where it stopped. What is done once needs a new touch.
#pragma once

#include "engine/core/Component.h"
#include "hud/ShowsProgress.h"

namespace Hearthforge {

class CarInfoRandomizer;

class ContactWork : public Component, public ShowsProgress {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> currentCar; // the last that was worked on
    float accumulated = 0;       // seconds of work on it
    bool pumpInside = false;     // the tool touches it

protected:
    ContactWork(const char* itsTitle, Bar itsBar) : title(itsTitle), bar(itsBar) {}

    virtual float Seconds() const = 0;
    virtual bool IsFor(const CarInfoRandomizer& car) const = 0; // asked in each frame
    virtual void OnWorked(float /*part*/) {}                    // 0 to 1
    virtual void OnDone(CarInfoRandomizer& car) = 0;            // if this fails, it isn't done

    void Touch(SceneObject& car);
    void LetGo();

    // Of cars; a tool that touches something else has its own.
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;

    void OnFrame() override;
    void OnDisabled() override { LetGo(); }

private:
    const char* title; // on the progress bar
    Bar bar;
};

}
