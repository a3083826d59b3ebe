#include "startup/Analytics/TelemetryCore.h"

#include "base/NumberText.h"
#include "engine/core/Log.h"

#include <fmt/format.h>

namespace TelemetryCore {

EventBuilder& EventBuilder::Add(std::string_view key, std::string_view value)
{
    if (!value.empty())
        text += fmt::format(" {}={}", key, value);
    return *this;
}

EventBuilder& EventBuilder::Add(std::string_view key, double value)
{
    text += fmt::format(" {}={}", key, NumberToText(value));
    return *this;
}

EventBuilder& EventBuilder::AddWhole(std::string_view key, int64_t value)
{
    text += fmt::format(" {}={}", key, value);
    return *this;
}

void EventBuilder::Send()
{
    Log::Info(text);
}

void SetUserProperty(std::string_view name, std::string_view value)
{
    Log::Info("user_property {}={}", name, value);
}

}
