// Whoever works on a car for a while.
#pragma once

#include "engine/core/Component.h"
#include "services/TimedJob.h"

namespace Hearthforge {

class ServiceWorker : public Component, public TimedJob {
    MEMBERS_BY_NAME

protected:
    using TimedJob::TimedJob;
    void OnFrame() override { Advance(); }
};

}
