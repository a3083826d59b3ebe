// One asset on its way, with all that it needs. A loader thread reads and decodes; what must happen on the
// main thread is spread over frames, the more of it in each the higher the priority.
#pragma once

#include "engine/content/AssetStore.h"

enum class LoadingPriority { Low, Normal, High };

// Asks for a priority while it lives. The highest that anyone asks for is in force; without any it is low.
class LoadingPriorityRequest {
public:
    explicit LoadingPriorityRequest(LoadingPriority wanted);
    ~LoadingPriorityRequest();
    LoadingPriorityRequest(const LoadingPriorityRequest&) = delete;
    LoadingPriorityRequest& operator=(const LoadingPriorityRequest&) = delete;

    static LoadingPriority InForce();

private:
    LoadingPriority priority;
};

class BackgroundLoad {
public:
    // Given up when the last one who holds it lets go.
    static std::shared_ptr<BackgroundLoad> Start(const AssetStore::Entry& asset);

    // Waits for the loader thread. For who can't let the disk decide what happens when.
    static void FinishReading();

    float Progress() const; // 0 to 1; it never falls
    bool IsDone() const { return asset->IsDone(); }
    StoredAsset& Asset() const { return *asset; }

    struct Queue; // the loader thread and what waits for it

private:
    explicit BackgroundLoad(const AssetStore::Entry& wanted) : asset(wanted), needed{wanted} {}
    bool ReadOne();   // false: that was all
    bool FinishOne(); // the same

    const AssetStore::Entry asset;
    std::vector<AssetStore::Entry> needed; // the asset, then what was found to be needed
    std::atomic<size_t> knownCount = 1, readCount = 0;
    std::atomic<bool> isRead = false; // from then on the main thread's alone
    size_t finishedCount = 0;
    mutable float progress = 0;
};
