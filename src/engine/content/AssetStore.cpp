#include "engine/content/AssetStore.h"

#include "engine/content/Problems.h"

#include <condition_variable>
#include <map>
#include <mutex>

namespace {

using State = StoredAsset::State;
using Entries = std::map<std::pair<const AssetType*, std::string>, AssetStore::Entry>;

std::mutex lock; // guards the entries, and the way from Waiting to Read
std::condition_variable wasRead;

// Never destroyed: assets reach far into the engine, which is half gone by then.
Entries& Stored()
{
    static Entries& entries = *new Entries;
    return entries;
}

// The same holds for what static variables elsewhere still claim while the process ends.
bool processEnds = false;
struct EndOfProcess {
    ~EndOfProcess() { processEnds = true; }
};

bool IsUnused(const StoredAsset& asset)
{
    return asset.IsDone() && asset.claims == 0 && !asset.isKept && asset.data.use_count() <= 1;
}

// What goes may let go of others, and must find the store unlocked. False: there was nothing to drop.
bool Drop(const std::function<bool(const StoredAsset&)>& isUnwanted)
{
    std::vector<AssetStore::Entry> dropped;
    {
        const std::lock_guard guard(lock);
        std::erase_if(Stored(), [&](const Entries::value_type& entry) {
            if (!isUnwanted(*entry.second))
                return false;
            dropped.push_back(entry.second);
            return true;
        });
    }
    for (const AssetStore::Entry& entry : dropped)
        entry->data.reset();
    return !dropped.empty();
}

void Read(StoredAsset& asset, std::vector<AssetNeed>* needs)
{
    {
        std::unique_lock guard(lock);
        wasRead.wait(guard, [&asset] { return asset.state != State::Reading; });
        if (asset.state != State::Waiting)
            return;
        asset.state = State::Reading;
    }
    AssetType::Data data;
    std::string failure;
    try {
        data = asset.type.read(asset.file);
        if (needs && asset.type.needs)
            *needs = asset.type.needs(data);
    } catch (const std::exception& exception) {
        failure = exception.what();
    }
    const std::lock_guard guard(lock);
    asset.data = std::move(data);
    asset.failure = std::move(failure);
    asset.state = State::Read;
    wasRead.notify_all();
}

}

MissingAsset::MissingAsset(std::string_view type, std::string_view path)
    : runtime_error(fmt::format("there is no {} \"{}\"", type, path))
{
}

AssetStore::Entry AssetStore::Find(const AssetType& type, std::string_view path)
{
    const AssetFile file = type.Find(path);
    if (file.file.empty())
        return nullptr;
    const std::lock_guard guard(lock);
    Entry& entry = Stored()[{&type, file.file}];
    if (!entry)
        entry = MakeUnshared(type, file);
    return entry;
}

AssetStore::Entry AssetStore::MakeUnshared(const AssetType& type, const AssetFile& file)
{
    return Entry(new StoredAsset{type, file});
}

std::vector<AssetNeed> AssetStore::ReadAhead(StoredAsset& asset)
{
    std::vector<AssetNeed> needs;
    if (!asset.type.readsOnMainThread)
        Read(asset, &needs);
    return needs;
}

AssetType::Data AssetStore::Finish(StoredAsset& asset)
{
    if (asset.state < State::Finishing) {
        Read(asset, nullptr);
        asset.state = State::Finishing;
        try {
            if (asset.data && asset.type.finish)
                asset.data = asset.type.finish(asset.file, asset.data);
        } catch (const std::exception& exception) {
            asset.failure = exception.what();
            asset.data.reset();
        }
        if (!asset.data && asset.failure.empty())
            asset.failure = asset.file.file + ": can't be loaded";
        if (!asset.data)
            Problems::Add(asset.failure);
        asset.state = asset.data ? State::Ready : State::Failed;
    }
    return asset.state == State::Ready ? asset.data : nullptr;
}

void AssetStore::Claim(StoredAsset& asset)
{
    static const EndOfProcess end;
    ++asset.claims;
}

void AssetStore::Unclaim(StoredAsset& asset)
{
    if (--asset.claims == 0 && !processEnds)
        Drop([&asset](const StoredAsset& other) { return &other == &asset && IsUnused(other); });
}

void AssetStore::ReleaseUnused()
{
    while (Drop(IsUnused))
        continue;
}
