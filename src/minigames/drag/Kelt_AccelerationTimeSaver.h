// For whoever looks after the list of the drag garage: on a car that is driven from standing it notes how
// long that takes to 100 km/h, for the chosen entry, and goes.
#pragma once

#include "engine/core/Component.h"

class Kelt_AccelerationTimeSaver final : public Component {
    MEMBERS_BY_NAME

public:
    bool timeRecorded = false;
    float timeTo100kmh = 0; // seconds

protected:
    void OnFrame() override;

private:
    void Save();

    float time = 0;
};
