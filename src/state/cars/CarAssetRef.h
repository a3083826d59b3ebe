// Counts a car for as long as it lives, so that its model stays loaded.
#pragma once

#include "engine/core/Component.h"

#include <string>

class CarAssetRef final : public Component {
    MEMBERS_BY_NAME

public:
    ~CarAssetRef() override; // not OnDestroyed, which a car that never was active doesn't get

    const std::string& Key() const { return key; }
    void Register(const std::string& carKey); // once; later calls do nothing

protected:
    void OnCreated() override;

private:
    std::string key; // car12
    bool registered = false;
};
