#include "engine/core/Startup.h"

#include "engine/core/Failure.h"

#include <array>
#include <vector>

namespace {

std::vector<void (*)()>& ActionsAt(StartupMoment moment)
{
    static std::array<std::vector<void (*)()>, 3> actions;
    return actions[size_t(moment)];
}

}

StartupHook::StartupHook(StartupMoment moment, void (*action)())
{
    ActionsAt(moment).push_back(action);
}

void RunStartupHooks(StartupMoment moment)
{
    for (void (*action)() : ActionsAt(moment)) {
        try {
            action();
        } catch (...) {
            ReportFailure("Startup.Hook");
        }
    }
}
