#include "engine/content/KindNames.h"

#include "engine/content/Problems.h"
#include "engine/core/Kind.h"

#include <unordered_map>

static auto KindsNamed(std::string_view name)
{
    static const std::unordered_multimap<std::string_view, const Kind*> kinds = [] {
        std::unordered_multimap<std::string_view, const Kind*> byName;
        for (const Kind* kind : Kinds::All()) {
            byName.emplace(kind->Name(), kind);
            if (kind->ShortName() != kind->Name())
                byName.emplace(kind->ShortName(), kind);
        }
        return byName;
    }();
    return kinds.equal_range(name);
}

const Kind& KindNamed(std::string_view name)
{
    const auto [first, last] = KindsNamed(name);
    if (first == last)
        Refuse("there is no kind of component called {}", name);
    if (std::next(first) != last)
        Refuse("{} may be {} or {}", name, first->second->Name(), std::next(first)->second->Name());
    return *first->second;
}

const Kind* FindKindNamed(std::string_view name)
{
    const auto [first, last] = KindsNamed(name);
    return first != last && std::next(first) == last ? first->second : nullptr;
}
