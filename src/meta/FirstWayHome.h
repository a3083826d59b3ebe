// Shows the first economy's newcomer the way home at the wheel of his first car, with a route on the map and
// the green arrow, until he has been there with it.
#pragma once

#include "engine/core/Component.h"

class FirstWayHome final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> home; // its pin on the map

protected:
    void OnFrame() override;

private:
    Ref<SceneObject> led; // the car that he is led home with
};
