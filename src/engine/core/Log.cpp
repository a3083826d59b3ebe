#include "engine/core/Log.h"

#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <atomic>
#include <list>
#include <mutex>
#include <thread>

namespace Log {

namespace {

struct Registered {
    int id;
    Listener listener;
};

// Never destroyed: destructors of other statics may still write lines while the process ends.
struct State {
    std::shared_ptr<spdlog::logger> console = spdlog::stderr_color_mt("game");
    std::atomic<bool> output = true;

    std::mutex mutex; // guards the queue
    std::vector<Line> queued;

    // Main thread only, like the rest. Listeners may come and go while a line is delivered, so the list's
    // nodes stay where they are, and a removed one (id 0) is dropped afterwards.
    std::list<Registered> listeners;
    int lastId = 0;
    bool delivering = false;
};

State& GetState()
{
    static State& state = *[] {
        auto* made = new State;
        made->console->set_pattern("%H:%M:%S.%e %^%l%$ %v");
        return made;
    }();
    return state;
}

const std::thread::id mainThread = std::this_thread::get_id();

spdlog::level::level_enum LevelOf(Type type)
{
    switch (type) {
    case Type::Detail:
        return spdlog::level::debug;
    case Type::Info:
        return spdlog::level::info;
    case Type::Warning:
        return spdlog::level::warn;
    case Type::Error:
    case Type::Exception:
        break;
    }
    return spdlog::level::err;
}

void DropRemoved(State& state)
{
    state.listeners.remove_if([](const Registered& entry) { return entry.id == 0; });
}

void Write(Line line)
{
    State& state = GetState();
    if (state.output) {
        if (line.place.empty())
            state.console->log(LevelOf(line.type), "{}", line.message);
        else
            state.console->log(LevelOf(line.type), "{}: {}", line.place, line.message);
    }
    {
        std::lock_guard lock(state.mutex);
        state.queued.push_back(std::move(line));
    }
    if (std::this_thread::get_id() == mainThread)
        DeliverQueued();
}

}

void Detail(std::string_view text)
{
    Write({Type::Detail, std::string(text), {}});
}

void Info(std::string_view text)
{
    Write({Type::Info, std::string(text), {}});
}

void Warning(std::string_view text)
{
    Write({Type::Warning, std::string(text), {}});
}

void Error(std::string_view text)
{
    Write({Type::Error, std::string(text), {}});
}

void Exception(std::string_view place, const std::exception& exception)
{
    Write({Type::Exception, exception.what(), std::string(place)});
}

void Exception(std::string_view place, std::exception_ptr exception)
{
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& known) {
        Exception(place, known);
    } catch (...) {
        Write({Type::Exception, "unknown exception", std::string(place)});
    }
}

void SetOutput(bool on)
{
    GetState().output = on;
}

void ShowDetails()
{
    GetState().console->set_level(spdlog::level::debug);
}

bool ShowsDetails()
{
    return GetState().console->level() <= spdlog::level::debug;
}

int AddListener(Listener listener)
{
    State& state = GetState();
    state.listeners.push_back({++state.lastId, std::move(listener)});
    return state.lastId;
}

void RemoveListener(int id)
{
    State& state = GetState();
    for (Registered& entry : state.listeners) {
        if (entry.id == id)
            entry.id = 0;
    }
    if (!state.delivering)
        DropRemoved(state);
}

void DeliverQueued()
{
    State& state = GetState();
    if (state.delivering)
        return;
    std::vector<Line> lines;
    {
        std::lock_guard lock(state.mutex);
        lines.swap(state.queued);
    }
    if (lines.empty())
        return;
    state.delivering = true;
    for (const Line& line : lines) {
        for (const Registered& entry : state.listeners) {
            try {
                if (entry.id)
                    entry.listener(line);
            } catch (...) {
                // Reporting it would call the same listener again, for ever.
                state.console->error("A log listener failed");
            }
        }
    }
    state.delivering = false;
    DropRemoved(state);
}

Capture::Capture() : listener(AddListener([this](const Line& line) { lines.push_back(line); })) {}

Capture::~Capture()
{
    RemoveListener(listener);
}

bool Capture::Contains(std::string_view part) const
{
    return std::ranges::any_of(
        lines, [part](const Line& line) { return line.message.find(part) != std::string::npos; });
}

}
