// The game is killed at random moments while it buys cars, and started again on the same save.
// BM_KILLS=2000 kills it more often than the usual run.
#include "engine/core/Random.h"
#include "engine/prefs/PrefStore.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace fs = std::filesystem;
using std::chrono::microseconds;

namespace {

constexpr int CarsKept = 50;
constexpr int KeysPerCar = 8;

// Shared with the killed process.
struct Progress {
    std::atomic<int> found = -1; // purchases in the save at the start
    std::atomic<int> bought = 0;
    std::atomic<bool> isBroken = false;
};

std::string CarKey(int part, int car)
{
    return "car" + std::to_string(part) + "_" + std::to_string(car % CarsKept);
}

// Ten keys, all telling the same number.
void Buy(PrefStore& store, int number)
{
    store.SetInt("Money", number);
    for (int part = 0; part < KeysPerCar; ++part)
        store.SetInt(CarKey(part, number), number);
    store.SetText("MyGarageCars", std::to_string(number));
    store.Save();
    store.EndOfFrame();
}

bool IsWhole(const PrefStore& store)
{
    const int last = store.GetInt("Money");
    if (store.GetText("MyGarageCars", "0") != std::to_string(last))
        return false;
    for (int number = std::max(1, last - CarsKept + 1); number <= last; ++number) {
        for (int part = 0; part < KeysPerCar; ++part) {
            if (store.GetInt(CarKey(part, number)) != number)
                return false;
        }
    }
    return true;
}

[[noreturn]] void PlayUntilKilled(const fs::path& file, Progress& progress, uint64_t seed)
{
    PrefStore store;
    if (store.Open(file) != PrefOpening::Ready || !IsWhole(store))
        progress.isBroken = true;
    int number = store.GetInt("Money");
    progress.bought = number;
    progress.found = number;
    Random random(seed);
    for (;;) {
        Buy(store, ++number);
        progress.bought = number;
        std::this_thread::sleep_for(microseconds(random.Below(1000)));
    }
}

}

TEST(PrefKill, APurchaseIsThereAsAWholeOrNotAtAll)
{
    std::string name = fs::temp_directory_path() / "kills-XXXXXX";
    const fs::path folder = mkdtemp(name.data());
    const fs::path file = folder / "save.db";
    void* shared = mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Progress& progress = *new (shared) Progress;

    const char* wanted = std::getenv("BM_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 100;
    Random random(7);
    int mostMissing = 0;
    for (int kill = 0; kill < kills; ++kill) {
        const int boughtBefore = progress.bought;
        progress.found = -1;
        const pid_t game = fork();
        if (game == 0)
            PlayUntilKilled(file, progress, uint64_t(kill));
        const bool isKilledWhileStarting = random.Below(4) == 0;
        while (!isKilledWhileStarting && progress.found < 0)
            std::this_thread::sleep_for(microseconds(100));
        std::this_thread::sleep_for(microseconds(random.Below(30'000)));
        ::kill(game, SIGKILL);
        waitpid(game, nullptr, 0);

        ASSERT_FALSE(progress.isBroken) << "after kill " << kill;
        if (progress.found >= 0)
            mostMissing = std::max(mostMissing, boughtBefore - progress.found);
    }
    std::cout << "At most " << mostMissing << " frames of half a millisecond were missing; "
              << progress.bought << " cars bought\n";
    EXPECT_LT(mostMissing, 1000);

    {
        PrefStore store;
        EXPECT_EQ(store.Open(file), PrefOpening::Ready);
        EXPECT_TRUE(IsWhole(store));
    }
    EXPECT_FALSE(fs::exists(file.string() + ".damaged1"));
    fs::remove_all(folder);
    munmap(shared, sizeof(Progress));
}
