#include "engine/prefs/PrefWriter.h"

#include "engine/core/Log.h"
#include "engine/prefs/PrefFile.h"

#include <chrono>

namespace {

constexpr std::chrono::seconds RetryAfter(10);

}

PrefWriter::PrefWriter(std::unique_ptr<PrefFile> opened)
    : file(std::move(opened)), thread(&PrefWriter::Run, this)
{
}

PrefWriter::~PrefWriter()
{
    {
        std::lock_guard guard(mutex);
        isEnding = true;
    }
    wake.notify_one();
    thread.join();
}

void PrefWriter::HandOver(PrefValues&& changes)
{
    {
        std::lock_guard guard(mutex);
        if (waiting.empty()) {
            waiting.swap(changes);
        } else {
            for (auto& [key, value] : changes)
                waiting.insert_or_assign(key, std::move(value));
        }
        ++asked;
    }
    wake.notify_one();
}

bool PrefWriter::Finish()
{
    std::unique_lock guard(mutex);
    const uint64_t mine = ++asked;
    wake.notify_one();
    answer.wait(guard, [&] { return answered >= mine; });
    return !isRefused;
}

void PrefWriter::Run()
{
    std::unique_lock guard(mutex);
    for (bool isLast = false; !isLast;) {
        const auto isWanted = [&] { return asked != answered || isEnding; };
        if (isRefused)
            wake.wait_for(guard, RetryAfter, isWanted);
        else
            wake.wait(guard, isWanted);
        isLast = isEnding;
        const uint64_t current = asked;
        PrefValues changes; // also without any, for somebody may have taken the file away
        changes.swap(waiting);
        guard.unlock();
        const std::string refusal = Write(changes);
        guard.lock();
        if (!refusal.empty())
            waiting.merge(changes); // newer values stay
        if (!refusal.empty() && !isRefused)
            Log::Error("The save can't be written, and the game goes on without: {}", refusal);
        if (refusal.empty() && isRefused)
            Log::Info("The save is written again");
        isRefused = !refusal.empty();
        answered = current;
        answer.notify_all();
    }
    if (!waiting.empty())
        Log::Error("Changes that never reached the save: {}", waiting.size());
}

std::string PrefWriter::Write(const PrefValues& changes)
{
    try {
        file->Write(changes);
        return {};
    } catch (const std::exception& error) {
        return error.what();
    }
}
