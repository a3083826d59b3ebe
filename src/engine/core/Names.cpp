/*
 * Interns names in a table that only grows, so equal texts share one entry and its address stays
 * good while the program runs.
 */
#include "engine/core/Names.h"

#include "engine/core/SceneObject.h"

#include <memory>
#include <unordered_map>

namespace {

std::unordered_map<std::string_view, std::unique_ptr<NameEntry>>& Entries()
{
    static std::unordered_map<std::string_view, std::unique_ptr<NameEntry>> entries;
    return entries;
}

}

NameEntry* Names::Intern(std::string_view text)
{
    if (NameEntry* known = Find(text))
        return known;
    auto entry = std::make_unique<NameEntry>(std::string(text));
    // Views the entry's own text, not the caller's; behind the unique_ptr it stays in place when
    // the map grows.
    const std::string_view key = entry->text;
    return Entries().emplace(key, std::move(entry)).first->second.get();
}

NameEntry* Names::Find(std::string_view text)
{
    const auto found = Entries().find(text);
    return found != Entries().end() ? found->second.get() : nullptr;
}

SceneObject* Names::Next(const SceneObject* object)
{
    return object->nextOfName;
}
