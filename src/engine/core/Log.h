// The game's log: lines on the console, and an event that other code can listen to.
//
//     Log::Warning("No template \"{}\"", path);
//     catch (...) { Log::Exception("Wallet.Update", std::current_exception()); }
//
// Any thread may write. Listeners run on the main thread: at once for lines written there, at the next
// frame for all others, and for what a listener itself writes. They hear every line, printed or not.
#pragma once

#include <fmt/core.h>

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Log {

enum class Type { Detail, Info, Warning, Error, Exception };

struct Line {
    Type type = Type::Info;
    std::string message;
    std::string place; // of an exception: "Component.Callback"
};

// A text alone is written as it is, braces included.
void Detail(std::string_view text); // for whoever looks into that very thing
void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
void Exception(std::string_view place, const std::exception& exception);
void Exception(std::string_view place, std::exception_ptr exception);

template <class First, class... Rest>
void Detail(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest)
{
    Detail(std::string_view(fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...)));
}
template <class First, class... Rest>
void Info(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest)
{
    Info(std::string_view(fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...)));
}
template <class First, class... Rest>
void Warning(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest)
{
    Warning(std::string_view(fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...)));
}
template <class First, class... Rest>
void Error(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest)
{
    Error(std::string_view(fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...)));
}

// Printing alone; listeners hear every line in any case.
void SetOutput(bool on);
void ShowDetails(); // which aren't printed otherwise
bool ShowsDetails();

using Listener = std::function<void(const Line&)>;
int AddListener(Listener listener);
void RemoveListener(int id);

// Tells the listeners what other threads have written; the main loop calls it once a frame.
void DeliverQueued();

// Keeps the lines written while it lives.
class Capture {
public:
    Capture();
    ~Capture();
    Capture(const Capture&) = delete;
    Capture& operator=(const Capture&) = delete;

    const std::vector<Line>& Lines() const { return lines; }
    bool Contains(std::string_view part) const; // in any line's message

private:
    std::vector<Line> lines;
    int listener;
};

}
