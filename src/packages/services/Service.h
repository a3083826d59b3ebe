// What all services around the game have in common. They live on this machine, each behind an interface of
// its own, and answer as they would from afar: later, on another thread, with a failure, or never.
//
// Tests choose the answers with SetAnswer, development builds also with ServicePanel and with services.txt
// beside the save: a line each with the operation, its outcome, and after that code=, delay=, thread=worker
// and, last, message=.
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Service {

enum class Outcome : uint8_t { Success, Failure, Throw, Silence };

struct Answer {
    Outcome outcome = Outcome::Success;
    int32_t code = 0;
    std::string message;
    float delay = 0; // seconds of real time
    bool isOnWorker = false;
};

struct Failure {
    int32_t code = 0;
    std::string message;

    bool SaysWhy() const { return code != 0 || !message.empty(); }
};

// All that services are asked for.
inline constexpr const char* Operations[] = {
    "cloud.check",       "cloud.collect",  "cloud.messages", "cloud.token",    "config.defaults",
    "config.activate",   "config.fetch",   "social.start",   "consent.update", "consent.form",
    "adverts.start",     "adverts.boards", "adverts.load",   "adverts.show",   "adverts.inspector",
    "mediation.start",   "mediation.load", "mediation.show", "store.start",    "store.product",
    "store.buy",         "store.order",    "store.confirm",  "review.request", "review.launch",
    "rooms.connect",     "device.api",     "device.country", "device.install", "device.memory",
    "device.permission", "device.phone",   "device.power"};
const char* NameOf(Outcome outcome);

void SetAnswer(std::string_view operation, Answer answer);           // until it is set again
void KeepAnswer(const std::string& operation, const Answer& answer); // in later launches too
void ForgetAnswers();
void ReadAnswers();

// From any thread: calls back on the main thread when the answer is due, with a failure where that is the
// answer. A throwing operation throws here.
using Reply = std::function<void(const Failure* failure)>;
void Ask(std::string_view operation, Reply reply);
void AskFromAnywhere(std::string_view operation, Reply reply); // the answer names its thread
void AskOnWorker(std::string_view operation, Reply reply);     // whose answers always come on another thread

// The same of a service that never throws, but fails. What happens to an operation's `part`, such as one
// advert, may be set apart from the rest: "adverts.load/floor_high".
void Request(std::string_view operation, std::string_view part, float usualDelay, Reply reply);
void RequireAnswer(std::string_view operation); // for what answers at once: throws, or does nothing
Answer AnswerTo(std::string_view operation, std::string_view part = {}, float usualDelay = 0);

// What services have received: the latest lines in memory, and in services.log for people.
void Note(std::string_view service, std::string_view line);
const std::vector<std::string>& Notes();

// Where services keep what they'd keep elsewhere, each in a file of its own. Without a folder: nowhere.
void SetFolder(const std::filesystem::path& folder);
const std::filesystem::path& Folder();
std::string ReadFile(const char* name);                    // empty where there is none
void WriteFile(const char* name, const std::string& text); // as a whole or not at all

}
