// Leads whoever sits in a car of his, or tows one, to where his next step is, with a route on the map and the
// green arrow: at the wheel he sees no list.
#pragma once

#include "engine/core/Component.h"

#include <string>

class WayWithCar final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> home, bed; // their pins on the map: the yard's and the caravan's

    static bool IsLeading(); // and needs the line for the objective

protected:
    void OnFrame() override;

private:
    struct Goal {
        Ref<SceneObject> place;
        std::string name, text; // of the place, and of what he does there
        bool isReached = false;
        float arrival = 0; // m, where he is there; 0: as on other ways
    };

    Goal Next(const SceneObject& car) const;
    bool IsSame(const Goal& other) const;
    void Lead();
    void Arrive();

    Goal goal;
    Ref<SceneObject> driven;
    bool isLed = false;
    bool isPassing = false; // he has reached it, and may drive on with nothing done
    double nextLook = 0;    // s
};
