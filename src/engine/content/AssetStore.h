// What has been loaded from assets/, each asset once for all who use it.
//
// Any thread may find and read; everything else is the main thread's.
#pragma once

#include "engine/content/AssetType.h"

#include <atomic>
#include <stdexcept>

struct StoredAsset {
    enum class State : uint8_t { Waiting, Reading, Read, Finishing, Ready, Failed };

    const AssetType& type;
    const AssetFile file;
    std::atomic<State> state = State::Waiting;
    AssetType::Data data = {}; // what was read; once ready, the asset itself
    std::string failure = {};

    int claims = 0;      // by key
    bool isKept = false; // somebody may hold it without a count

    bool IsDone() const { return state >= State::Ready; }
};

// An authored asset that isn't there: reported, but no reason to refuse what names it.
class MissingAsset : public std::runtime_error {
public:
    MissingAsset(std::string_view type, std::string_view path);
};

namespace AssetStore {

using Entry = std::shared_ptr<StoredAsset>;

Entry Find(const AssetType& type, std::string_view path); // none: there is no such asset
Entry MakeUnshared(const AssetType& type, const AssetFile& file);

// For the loader thread. What an asset needs that the main thread is already reading is left to that thread.
std::vector<AssetNeed> ReadAhead(StoredAsset& asset);

// Does whatever is still to be done. None when it can't be loaded, or while it is being finished: an asset
// that needs itself.
AssetType::Data Finish(StoredAsset& asset);

void Claim(StoredAsset& asset);
void Unclaim(StoredAsset& asset); // the last one lets go of it, unless it is kept
void ReleaseUnused();

}
