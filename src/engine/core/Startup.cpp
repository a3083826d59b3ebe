#include "engine/core/Startup.h"

#include "engine/core/Failure.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

struct Action {
    int order;
    void (*run)();
};

std::vector<Action>& ActionsAt(StartupMoment moment)
{
    static std::array<std::vector<Action>, 3> actions;
    return actions[size_t(moment)];
}

}

StartupHook::StartupHook(StartupMoment moment, int order, void (*action)())
{
    std::vector<Action>& actions = ActionsAt(moment);
    actions.insert(std::ranges::upper_bound(actions, order, {}, &Action::order), {order, action});
}

void RunStartupHooks(StartupMoment moment)
{
    for (const Action& action : ActionsAt(moment)) {
        try {
            action.run();
        } catch (...) {
            ReportFailure("Startup.Hook");
        }
    }
}
