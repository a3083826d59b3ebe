// The publisher's cloud, as far as it only listens: reports about play, about crashes, and messages that it
// sends to players. All of it stays on this machine.
#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Cloud {

// --- whether it can be used here ---------------------------------------------------------------------------

enum class Dependencies { Available, Missing, UpdateNeeded, Updating, Disabled, Invalid, PermissionMissing };
const char* NameOf(Dependencies dependencies);

// Answers with how it stands, or with what went wrong while asking.
using Checked = std::function<void(Dependencies dependencies, const std::string* error)>;
void CheckDependencies(Checked checked);

// --- reports of play ---------------------------------------------------------------------------------------

struct Parameter {
    std::string name;
    std::variant<int64_t, double, std::string> value;
};
struct Report {
    std::string name;
    std::vector<Parameter> parameters;

    std::string TextOf(std::string_view parameter) const; // empty: it has none of that name
};

inline constexpr size_t MostParameters = 25; // more of them are lost

void CollectReports(); // until then none is taken
void LogEvent(std::string_view name, std::span<const Parameter> parameters);
void SetUserProperty(std::string_view name, std::string_view value);

// What has come, for tests: the latest ones.
const std::vector<Report>& Reports();
std::string UserProperty(std::string_view name);
void ForgetReports();

// --- crashes, and messages to players ----------------------------------------------------------------------

void ReportCrash(std::string_view text);

struct Messages {
    std::function<void(const std::string& token)> onToken; // which nobody else may see
    std::function<void(const std::string& sender)> onMessage;
};
void ListenToMessages(Messages messages);

}
