#include "packages/cloud/Cloud.h"

#include "base/NumberText.h"
#include "engine/core/TextMap.h"
#include "packages/services/Service.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

bool isCollecting = false;
std::vector<Cloud::Report> reports;
TextMap<std::string> userProperties;
Cloud::Messages messages;

std::string TextOf(const Cloud::Parameter& parameter)
{
    if (const auto* whole = std::get_if<int64_t>(&parameter.value))
        return std::to_string(*whole);
    if (const auto* number = std::get_if<double>(&parameter.value))
        return NumberToText(*number);
    return std::get<std::string>(parameter.value);
}

}

const char* Cloud::NameOf(Dependencies dependencies)
{
    constexpr const char* names[] = {"Available", "Missing", "UpdateNeeded",     "Updating",
                                     "Disabled",  "Invalid", "PermissionMissing"};
    return names[int(dependencies)];
}

void Cloud::CheckDependencies(Checked checked)
{
    Service::Ask("cloud.check", [checked = std::move(checked)](const Service::Failure* failure) {
        // A failure with a number is an answer: it says what is amiss.
        if (failure && failure->code > 0 && failure->code <= int32_t(Dependencies::PermissionMissing))
            checked(Dependencies(failure->code), nullptr);
        else
            checked(Dependencies::Available, failure ? &failure->message : nullptr);
    });
}

// --- reports of play ---------------------------------------------------------------------------------------

std::string Cloud::Report::TextOf(std::string_view parameter) const
{
    const auto found = std::ranges::find(parameters, parameter, &Parameter::name);
    return found == parameters.end() ? "" : ::TextOf(*found);
}

void Cloud::CollectReports()
{
    Service::RequireAnswer("cloud.collect");
    isCollecting = true;
}

void Cloud::LogEvent(std::string_view name, std::span<const Parameter> parameters)
{
    constexpr size_t MostInMemory = 2000;
    if (!isCollecting)
        return;
    if (reports.size() == MostInMemory)
        reports.erase(reports.begin(), reports.begin() + MostInMemory / 2);
    parameters = parameters.first(std::min(parameters.size(), MostParameters));
    reports.push_back({std::string(name), {parameters.begin(), parameters.end()}});
    std::string line(name);
    for (const Parameter& parameter : parameters)
        line += fmt::format(" {}={}", parameter.name, ::TextOf(parameter));
    Service::Note("reports", line);
}

void Cloud::SetUserProperty(std::string_view name, std::string_view value)
{
    userProperties.insert_or_assign(std::string(name), std::string(value));
    Service::Note("reports", fmt::format("player {}={}", name, value));
}

const std::vector<Cloud::Report>& Cloud::Reports()
{
    return reports;
}

std::string Cloud::UserProperty(std::string_view name)
{
    const auto found = userProperties.find(name);
    return found == userProperties.end() ? "" : found->second;
}

void Cloud::ForgetReports()
{
    reports.clear();
}

// --- crashes, and messages to players ----------------------------------------------------------------------

void Cloud::ReportCrash(std::string_view text)
{
    Service::Note("crashes", text);
}

void Cloud::ListenToMessages(Messages listeners)
{
    Service::RequireAnswer("cloud.messages");
    messages = std::move(listeners);
    Service::Ask("cloud.token", [](const Service::Failure* failure) {
        if (!failure && messages.onToken)
            messages.onToken("local");
    });
}
