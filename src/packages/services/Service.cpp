/*
 * Answers requests to services from a table, without reaching any service itself. The table is
 * filled by SetAnswer or from a text file. A request looks up its answer at once, and Expect then
 * throws, stays silent or queues the reply with the time it is due. At the beginning of each frame
 * AnswerDue takes out what is due and runs it there or on a worker thread. The folder must be set
 * before answers are read or kept; without one, nothing is read from or written to disk.
 */
#include "packages/services/Service.h"

#include "base/NumberText.h"
#include "engine/core/Clock.h"
#include "engine/core/Failure.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/TextMap.h"

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <fstream>
#include <list>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace {

struct Due {
    double at = 0; // in real time
    bool isOnWorker = false;
    std::function<void()> call;
};

std::mutex lock; // of the answers and of what is due
TextMap<Service::Answer> answers;
std::list<Due> waiting;
std::vector<std::jthread> workers;
std::atomic<double> now = 0; // the frame's real time, for whatever thread asks

std::filesystem::path folder;
std::vector<std::string> notes;

void Call(const std::function<void()>& call)
{
    // An exception that left a worker's function would end the whole program, and one that left
    // AnswerDue would skip the replies still to come in this frame.
    try {
        call();
    } catch (...) {
        ReportFailure("Service.Answer");
    }
}

void AnswerDue()
{
    // Clearing joins the threads, so the frame waits here if one is still busy.
    workers.clear(); // those of the frame before have long ended
    now = Clock::RealTime();
    std::list<Due> due;
    {
        const std::lock_guard guard(lock);
        for (auto each = waiting.begin(); each != waiting.end();) {
            // Taken before the splice, after which the iterator walks through the other list.
            const auto next = std::next(each);
            if (each->at <= now)
                due.splice(due.end(), waiting, each);
            each = next;
        }
    }
    // The sort is stable: replies due at the same time run in the order they were asked for.
    due.sort([](const Due& left, const Due& right) { return left.at < right.at; });
    // The lock is released by now, because a reply may ask again and the mutex can't be locked
    // twice by one thread. What it asks for waits until the next frame at least, even with no
    // delay.
    for (Due& each : due) {
        if (each.isOnWorker)
            workers.emplace_back([call = std::move(each.call)] { Call(call); });
        else
            Call(each.call);
    }
}

const Loop::Hook hook(Loop::Moment::Begin, -90, &AnswerDue);
const Loop::Hook lastHook(Loop::Moment::Leave, 0, [] { workers.clear(); }); // none outlives the game

// NameOf goes from value to name by position and ReadAnswer goes back the same way, so a new
// outcome needs its name at the same place here.
constexpr const char* OutcomeNames[] = {"success", "failure", "throw", "silence"}; // in their order

std::filesystem::path AnswersFile()
{
    return folder.empty() ? std::filesystem::path() : folder / "services.txt";
}

}

const char* Service::NameOf(Outcome outcome)
{
    return OutcomeNames[size_t(outcome)];
}

// Replaces an earlier answer for the same operation. Requests that already wait keep the one they
// were made with, since Expect has copied it.
void Service::SetAnswer(std::string_view operation, Answer answer)
{
    const std::lock_guard guard(lock);
    answers.insert_or_assign(std::string(operation), std::move(answer));
}

void Service::KeepAnswer(const std::string& operation, const Answer& answer)
{
    SetAnswer(operation, answer);
    if (folder.empty())
        return;
    // At the end it counts more than what stands there already.
    std::ofstream(AnswersFile(), std::ios::app)
        << fmt::format("{} {} code={} delay={} message={}\n", operation, NameOf(answer.outcome), answer.code,
                       answer.delay, answer.message);
}

// Drops waiting requests as well: their replies are never called.
void Service::ForgetAnswers()
{
    const std::lock_guard guard(lock);
    answers.clear();
    waiting.clear();
}

static bool ReadAnswer(std::istringstream& words, Service::Answer& answer)
{
    std::string word;
    words >> word;
    const auto* outcome = std::ranges::find(OutcomeNames, word);
    if (outcome == std::end(OutcomeNames))
        return false;
    answer.outcome = Service::Outcome(outcome - OutcomeNames);
    while (words >> word) {
        const size_t equals = word.find('=');
        const std::string name = word.substr(0, equals);
        const std::string value = equals == std::string::npos ? "" : word.substr(equals + 1);
        if (name == "code") {
            answer.code = TextToInt32(value).value_or(0);
        } else if (name == "delay") {
            answer.delay = float(TextToNumber(value).value_or(0));
        } else if (name == "thread") {
            answer.isOnWorker = value == "worker";
        } else if (name == "message") {
            // The message takes the rest of the line, so it has to come last. From "message=No
            // network here" the word gives "No" and the rest " network here", with its space.
            std::string rest;
            std::getline(words, rest);
            answer.message = value + rest;
        } else {
            return false;
        }
    }
    return true;
}

void Service::ReadAnswers()
{
    std::ifstream lines(AnswersFile());
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string operation;
        if (!(words >> operation) || operation.starts_with('#'))
            continue;
        Answer answer;
        // Only the part before the slash must be a known operation; what follows it is free. A
        // later line for the same operation replaces an earlier one, which is why KeepAnswer can
        // simply append.
        const std::string whole = operation.substr(0, operation.find('/'));
        if (std::ranges::count(Operations, whole) > 0 && ReadAnswer(words, answer))
            SetAnswer(operation, std::move(answer));
        else
            Log::Warning("{}: can't read \"{}\"", AnswersFile().string(), line);
    }
}

// The answer for "operation/part" goes before the one for the operation alone. The usual delay
// counts only if neither is set. A copy is returned, as another thread may change the table once
// the lock is released.
Service::Answer Service::AnswerTo(std::string_view operation, std::string_view part, float usualDelay)
{
    const std::lock_guard guard(lock);
    auto found = part.empty() ? answers.end() : answers.find(fmt::format("{}/{}", operation, part));
    if (found == answers.end())
        found = answers.find(operation);
    if (found != answers.end())
        return found->second;
    Answer usual;
    usual.delay = usualDelay;
    return usual;
}

static void ThrowIfAsked(std::string_view operation, const Service::Answer& answer)
{
    if (answer.outcome == Service::Outcome::Throw)
        throw std::runtime_error(answer.message.empty() ? fmt::format("{} can't be used", operation)
                                                        : answer.message);
}

// Only an answer that asks for a throw matters here; with any other, the caller just goes on.
void Service::RequireAnswer(std::string_view operation)
{
    ThrowIfAsked(operation, AnswerTo(operation));
}

static void Expect(std::string_view operation, const Service::Answer& answer, Service::Reply reply)
{
    // Thrown to the caller at once, without regard to the delay, and the reply is then never
    // called.
    ThrowIfAsked(operation, answer);
    if (answer.outcome == Service::Outcome::Silence)
        return;
    const std::lock_guard guard(lock);
    // Counted from the time of the current frame: asked at 10.0 with a delay of 1.5, it runs in
    // the first frame that begins at 11.5 or later.
    waiting.push_back({now + answer.delay, answer.isOnWorker, [answer, reply = std::move(reply)] {
                           const Service::Failure failure{answer.code, answer.message};
                           // The failure lives only as long as this call, so a reply that needs it
                           // later must copy it. Null means that it went well.
                           reply(answer.outcome == Service::Outcome::Failure ? &failure : nullptr);
                       }});
}

void Service::Ask(std::string_view operation, Reply reply)
{
    Answer answer = AnswerTo(operation);
    // The reply comes in the frame's own thread, whatever the table says; AskFromAnywhere leaves
    // that choice to the table.
    answer.isOnWorker = false;
    Expect(operation, answer, std::move(reply));
}

void Service::AskFromAnywhere(std::string_view operation, Reply reply)
{
    Expect(operation, AnswerTo(operation), std::move(reply));
}

void Service::Request(std::string_view operation, std::string_view part, float usualDelay, Reply reply)
{
    Answer answer = AnswerTo(operation, part, usualDelay);
    answer.isOnWorker = false;
    // Whoever requests this way gets no exception: a throw becomes a failure that reaches the
    // reply after the delay.
    if (answer.outcome == Outcome::Throw)
        answer.outcome = Outcome::Failure;
    Expect(operation, answer, std::move(reply));
}

void Service::AskOnWorker(std::string_view operation, Reply reply)
{
    Answer answer = AnswerTo(operation);
    answer.isOnWorker = true;
    Expect(operation, answer, std::move(reply));
}

// --- what services have received ---------------------------------------------------------------------------

void Service::Note(std::string_view service, std::string_view line)
{
    constexpr size_t MostInMemory = 2000;
    constexpr uintmax_t LongestFile = 1 << 20;
    // Dropping the older half at once spares moving the whole list for each new line. At 2000
    // lines, 1000 go and the new one makes 1001.
    if (notes.size() == MostInMemory)
        notes.erase(notes.begin(), notes.begin() + MostInMemory / 2);
    notes.push_back(fmt::format("{}: {}", service, line));
    if (folder.empty())
        return;
    const std::filesystem::path file = folder / "services.log";
    std::error_code none;
    // When the size can't be read, as before the first line is written, file_size returns the
    // largest number, so the error has to be checked too. Renaming replaces the older log, so just
    // one is kept.
    if (std::filesystem::file_size(file, none) > LongestFile && !none)
        std::filesystem::rename(file, folder / "services.old.log", none);
    std::ofstream(file, std::ios::app) << notes.back() << '\n';
}

const std::vector<std::string>& Service::Notes()
{
    return notes;
}

void Service::SetFolder(const std::filesystem::path& newFolder)
{
    folder = newFolder;
}

const std::filesystem::path& Service::Folder()
{
    return folder;
}

std::string Service::ReadFile(const char* name)
{
    std::ostringstream text;
    // A file that can't be opened, or an empty folder, gives an empty text.
    text << std::ifstream(folder.empty() ? folder : folder / name).rdbuf();
    return text.str();
}

void Service::WriteFile(const char* name, const std::string& text)
{
    if (folder.empty())
        return;
    // Written beside the old file and renamed only when all of it went out, so a failed write
    // leaves the old one whole. The stream is a temporary of the condition and is closed before
    // the renaming.
    const std::filesystem::path fresh = folder / fmt::format("{}.new", name);
    std::error_code refusal;
    if (std::ofstream(fresh) << text << std::flush)
        std::filesystem::rename(fresh, folder / name, refusal);
}
