#include "town/BlenderPropertyHolder.h"

#include "engine/core/Members.h"

#include <algorithm>

KIND(BlenderPropertyHolder, Component)
{
    FIELD(propertyKeys);
    FIELD(propertyValues);
}

const std::map<std::string, std::string>& BlenderPropertyHolder::Properties() const
{
    if (!_cachedDict) {
        _cachedDict.emplace();
        for (size_t i = 0; i < std::min(propertyKeys.size(), propertyValues.size()); ++i)
            _cachedDict->insert_or_assign(propertyKeys[i], propertyValues[i]);
    }
    return *_cachedDict;
}

void BlenderPropertyHolder::SetProperties(const std::map<std::string, std::string>& properties)
{
    propertyKeys.clear();
    propertyValues.clear();
    for (const auto& [key, value] : properties) {
        propertyKeys.push_back(key);
        propertyValues.push_back(value);
    }
    _cachedDict.reset();
}
