#include "packages/cloud/RemoteConfig.h"

#include "base/NumberText.h"
#include "base/Unicode.h"
#include "engine/core/Clock.h"

#include <fmt/format.h>

#include <mutex>
#include <optional>
#include <sstream>
#include <stdexcept>

namespace {

using Values = TextMap<std::string>;

constexpr const char* Console = "remote_console.txt";
constexpr const char* FetchedFile = "remote_fetched.txt";
constexpr const char* ActiveFile = "remote_active.txt";

Values defaults;
std::optional<Values> fetched, active; // none: not read yet
bool hasChanged = false;
std::mutex lock; // of the next
RemoteConfig::LastFetch last;

Values ReadFile(const char* name)
{
    Values values;
    std::istringstream file(Service::ReadFile(name));
    for (std::string line; std::getline(file, line);) {
        const std::string_view text = Trim(line);
        const size_t end = text.find_first_of(" \t");
        if (end != text.npos && text.front() != '#')
            values.insert_or_assign(std::string(text.substr(0, end)), std::string(Trim(text.substr(end))));
    }
    return values;
}

void WriteFile(const char* name, const Values& values)
{
    std::string text;
    for (const auto& [key, value] : values)
        text += fmt::format("{} {}\n", key, value);
    Service::WriteFile(name, text);
}

Values& Read(std::optional<Values>& values, const char* file)
{
    if (!values)
        values = ReadFile(file);
    return *values;
}

template <class T>
T Required(std::optional<T> value, const std::string& text)
{
    if (!value)
        throw std::invalid_argument(fmt::format("\"{}\" is something else", text));
    return *value;
}

}

bool RemoteConfig::Value::AsBool() const
{
    for (const std::string_view yes : {"true", "1", "yes", "on", "t", "y"})
        if (EqualIgnoringCase(text, yes))
            return true;
    for (const std::string_view no : {"false", "0", "no", "off", "f", "n"})
        if (EqualIgnoringCase(text, no))
            return false;
    return Required(std::optional<bool>(), text);
}

double RemoteConfig::Value::AsDouble() const
{
    return Required(TextToNumber(text), text);
}

int64_t RemoteConfig::Value::AsLong() const
{
    return Required(TextToInt64(text), text);
}

RemoteConfig::Value RemoteConfig::Get(std::string_view key)
{
    const Values& values = Read(active, ActiveFile);
    if (const auto found = values.find(key); found != values.end())
        return {Source::Server, found->second};
    if (const auto found = defaults.find(key); found != defaults.end())
        return {Source::Default, found->second};
    return {};
}

void RemoteConfig::SetDefaults(Values newDefaults, Service::Reply completed)
{
    Service::Ask("config.defaults", [newDefaults = std::move(newDefaults),
                                     completed = std::move(completed)](const Service::Failure* failure) {
        if (!failure)
            defaults = newDefaults;
        completed(failure);
    });
}

Service::Task RemoteConfig::Activate()
{
    return Service::Task("config.activate", [] {
        const Values& next = Read(fetched, FetchedFile);
        hasChanged = next != Read(active, ActiveFile);
        active = next;
        if (hasChanged)
            WriteFile(ActiveFile, next);
    });
}

bool RemoteConfig::HasChanged()
{
    return hasChanged;
}

static void Remember(RemoteConfig::FetchStatus status)
{
    constexpr int64_t TicksOfThrottling = 3600 * Clock::TicksPerSecond;
    const std::lock_guard guard(lock);
    last.status = status;
    if (status == RemoteConfig::FetchStatus::Success)
        last.at = Clock::UtcTicks();
    else if (status == RemoteConfig::FetchStatus::Throttled)
        last.throttledUntil = Clock::UtcTicks() + TicksOfThrottling;
}

Service::Task RemoteConfig::Fetch(Service::Task::OnFailure onFailure)
{
    Remember(FetchStatus::Pending);
    return Service::Task(
        "config.fetch",
        [] {
            fetched = ReadFile(Console);
            WriteFile(FetchedFile, *fetched);
            Remember(FetchStatus::Success);
        },
        [onFailure = std::move(onFailure)](const Service::Failure& failure) {
            const bool isKnown = failure.code > 0 && failure.code <= int32_t(FetchStatus::Pending);
            Remember(isKnown ? FetchStatus(failure.code) : FetchStatus::Error);
            onFailure(failure);
        });
}

RemoteConfig::LastFetch RemoteConfig::Last()
{
    const std::lock_guard guard(lock);
    return last;
}

void RemoteConfig::Receive(std::string_view key, std::string_view value)
{
    Read(active, ActiveFile).insert_or_assign(std::string(key), std::string(value));
    fetched = active;
}

void RemoteConfig::ForgetAll()
{
    defaults.clear();
    fetched = active = Values();
}
