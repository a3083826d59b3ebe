// What the modeller has written beside a model.
#pragma once

#include "engine/core/Component.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

class BlenderPropertyHolder final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<std::string> propertyKeys, propertyValues; // side by side; of equal keys the last one holds

    const std::map<std::string, std::string>& Properties() const;
    void SetProperties(const std::map<std::string, std::string>& properties);

private:
    mutable std::optional<std::map<std::string, std::string>> _cachedDict;
};
