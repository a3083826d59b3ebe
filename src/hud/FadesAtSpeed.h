// What names a key at the wheel is for whoever stands and looks for one: on his way it leaves the road free,
// and is there again when he stops. The keys do their work all the same. For touch play these are the
// buttons, and stay.
#pragma once

#include "engine/core/Component.h"

class FadesAtSpeed final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnEnabled() override;
    void OnFrame() override;

private:
    bool IsNeeded() const;

    bool isOnTheWay = false;
    float onTheWayFor = 0; // seconds
};
