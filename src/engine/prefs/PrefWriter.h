// The thread that brings changes to the disk, since one commit in a hundred takes milliseconds.
//
// Each hand-over reaches the file as a whole or not at all. What the disk refuses is kept and tried again,
// together with whatever comes later.
#pragma once

#include "engine/prefs/PrefValue.h"

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <memory>
#include <mutex>
#include <thread>

class PrefFile;

class PrefWriter {
public:
    explicit PrefWriter(std::unique_ptr<PrefFile> file);
    ~PrefWriter(); // tries once more to write what is left
    PrefWriter(const PrefWriter&) = delete;
    PrefWriter& operator=(const PrefWriter&) = delete;

    void HandOver(PrefValues&& changes);
    bool Finish(); // waits until everything is written; false when the disk refuses
    bool IsRefused() const { return isRefused; }

private:
    void Run();
    std::string Write(const PrefValues& changes); // the reason when the disk refuses

    std::unique_ptr<PrefFile> file; // the thread's own

    std::atomic<bool> isRefused = false; // since the last try

    std::mutex mutex; // guards all that follows
    std::condition_variable wake;
    std::condition_variable answer;
    PrefValues waiting;
    uint64_t asked = 0;
    uint64_t answered = 0;
    bool isEnding = false;

    std::thread thread;
};
