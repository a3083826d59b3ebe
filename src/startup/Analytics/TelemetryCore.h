// Events about how the game is played:
//
//     TelemetryCore::Event("bus_trip").Add("price", 80).Add("stop", name).Send();
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace TelemetryCore {

class EventBuilder {
public:
    explicit EventBuilder(std::string_view name) : text(name) {}

    EventBuilder& Add(std::string_view key, std::string_view value); // an empty text is left out
    EventBuilder& Add(std::string_view key, double value);
    template <std::integral Whole>
    EventBuilder& Add(std::string_view key, Whole value) // true and false as 1 and 0
    {
        return AddWhole(key, int64_t(value));
    }
    void Send();

private:
    EventBuilder& AddWhole(std::string_view key, int64_t value);

    std::string text;
};

inline EventBuilder Event(std::string_view name)
{
    return EventBuilder(name);
}

void SetUserProperty(std::string_view name, std::string_view value);

}
