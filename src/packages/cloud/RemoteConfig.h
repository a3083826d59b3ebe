// Values that the publisher changes from afar. Here the server is remote_console.txt beside the save, a line
// "name value" for each; without it, or without a value in it, the game's own default holds.
//
// What is fetched waits until it is activated; both last beyond the end of the game.
#pragma once

#include "engine/core/TextMap.h"
#include "packages/services/Task.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace RemoteConfig {

enum class Source { None, Default, Server };

struct Value {
    Source source = Source::None;
    std::string text;

    // These throw where the text is something else.
    bool AsBool() const;
    double AsDouble() const;
    int64_t AsLong() const;
};
Value Get(std::string_view key);

void SetDefaults(TextMap<std::string> defaults, Service::Reply completed);
Service::Task Activate();
bool HasChanged();                                       // by the last activation
Service::Task Fetch(Service::Task::OnFailure onFailure); // on any thread

// A failed fetch says by its code which of these it is.
enum class FetchStatus { Success, Invalid, Throttled, Error, Pending };
struct LastFetch {
    FetchStatus status = FetchStatus::Pending;
    int64_t at = 0; // UTC, like the next
    int64_t throttledUntil = 0;
};
LastFetch Last();

// For tests: a value as if it had been fetched and activated, and none at all, as on a fresh machine.
void Receive(std::string_view key, std::string_view value);
void ForgetAll();

}
