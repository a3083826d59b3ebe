// Events about how the game is played:
//
//     TelemetryCore::Event("bus_trip").Add("price", 80).Add("stop", name).Send();
//
// They wait until the cloud can take them, and a switch of the publisher's holds back all that aren't
// essential.
#pragma once

#include "packages/cloud/Cloud.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace TelemetryCore {

using Parameters = std::vector<Cloud::Parameter>;

class EventBuilder {
public:
    explicit EventBuilder(std::string_view eventName);

    EventBuilder& Add(std::string_view key, std::string_view value); // an empty text is left out
    EventBuilder& Add(std::string_view key, double value);
    template <std::integral Whole>
    EventBuilder& Add(std::string_view key, Whole value) // true and false as 1 and 0
    {
        return AddWhole(key, int64_t(value));
    }

    // Calls back when the event was handed over, which may be much later, or never.
    void Send(bool isEssential = false, std::function<void()> onSent = {});

private:
    EventBuilder& AddWhole(std::string_view key, int64_t value);

    std::string name;
    Parameters parameters;
    std::string debug; // the event as the log shows it, in development builds
};

inline EventBuilder Event(std::string_view name)
{
    return EventBuilder(name);
}

void SetUserProperty(std::string_view name, std::string_view value);

std::string_view EconomyVersion();
int32_t PlayMinutes();      // of all launches
float SessionPlaySeconds(); // of this one
void AddPlaySeconds(float seconds);

void FirebaseReady(); // by the cloud's wrapper, once
void RefreshKillSwitch();
Parameters WithDebugMode(Parameters parameters);

std::string CutText(std::string_view text); // to what the service takes

void StartAnew(); // for tests, as in a new launch

}
