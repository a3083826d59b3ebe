#include "engine/prefs/PrefStore.h"

#include "engine/core/Log.h"

#include <bit>

namespace {

// Bit for bit, so that NaN equals itself and -0 differs from 0.
bool IsSame(const PrefValue& left, const PrefValue& right)
{
    const float* single = std::get_if<float>(&left);
    const float* other = std::get_if<float>(&right);
    if (single && other)
        return std::bit_cast<uint32_t>(*single) == std::bit_cast<uint32_t>(*other);
    return left == right;
}

}

PrefOpening PrefStore::Open(const std::filesystem::path& path)
{
    auto file = std::make_unique<PrefFile>(path);
    const PrefOpening opening = file->Open();
    if (opening != PrefOpening::Ready)
        return opening;
    CommitNow();
    changed.clear();
    replaced.clear();
    entries.clear();
    for (const auto& [key, value] : file->Contents())
        entries[key].value = value;
    damage = file->Damage();
    writer = std::make_unique<PrefWriter>(std::move(file));
    return opening;
}

void PrefStore::Close()
{
    HandOver();
    writer.reset();
}

template <class T>
const T* PrefStore::Find(std::string_view key) const
{
    const auto found = entries.find(key);
    return found == entries.end() ? nullptr : std::get_if<T>(&found->second.value);
}

bool PrefStore::Has(std::string_view key) const
{
    const auto found = entries.find(key);
    return found != entries.end() && found->second.value.index() != 0;
}

int32_t PrefStore::GetInt(std::string_view key, int32_t fallback) const
{
    const int32_t* value = Find<int32_t>(key);
    return value ? *value : fallback;
}

float PrefStore::GetFloat(std::string_view key, float fallback) const
{
    const float* value = Find<float>(key);
    return value ? *value : fallback;
}

std::string PrefStore::GetText(std::string_view key, std::string_view fallback) const
{
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(fallback);
}

void PrefStore::SetInt(std::string_view key, int32_t value)
{
    Set(key, value);
}

void PrefStore::SetFloat(std::string_view key, float value)
{
    Set(key, value);
}

void PrefStore::SetText(std::string_view key, std::string_view value)
{
    Set(key, std::string(value));
}

void PrefStore::Delete(std::string_view key)
{
    if (Has(key))
        Set(key, {});
}

void PrefStore::DeleteAll()
{
    for (Entries::value_type& entry : entries)
        Change(entry, {});
}

void PrefStore::Set(std::string_view key, PrefValue value)
{
    auto found = entries.find(key);
    if (found == entries.end())
        found = entries.emplace(key, Entry()).first;
    Change(*found, std::move(value));
}

void PrefStore::Change(Entries::value_type& entry, PrefValue value)
{
    if (IsSame(entry.second.value, value))
        return;
    if (!entry.second.isChanged)
        changed.push_back(&entry);
    entry.second.isChanged = true;
    if (openScopes > 0)
        replaced.emplace_back(&entry, std::move(entry.second.value));
    entry.second.value = std::move(value);
}

void PrefStore::Restore(size_t firstWrite)
{
    for (; replaced.size() > firstWrite; replaced.pop_back())
        replaced.back().first->second.value = std::move(replaced.back().second);
}

void PrefStore::EndOfFrame()
{
    if (openScopes > 0)
        Log::Error("Something that is written whole or not at all still isn't at the end of a frame");
    if (isSaveAsked)
        HandOver();
}

bool PrefStore::CommitNow()
{
    HandOver();
    return !writer || writer->Finish();
}

void PrefStore::HandOver()
{
    isSaveAsked = openScopes > 0; // then the end of the frame does it, with all or nothing of it
    if (isSaveAsked || changed.empty() || !writer)
        return;
    PrefValues changes;
    changes.reserve(changed.size());
    for (Entries::value_type* entry : changed) {
        changes.emplace(entry->first, entry->second.value);
        entry->second.isChanged = false;
    }
    changed.clear();
    writer->HandOver(std::move(changes));
}
