// A strip at the top of the screen, over the running game. It comes into view when it has loaded.
#pragma once

#include "engine/core/Component.h"
#include "packages/services/Service.h"

class AdvertBanner final : public Component {
    MEMBERS_BY_NAME

public:
    // Asks the service for the operation by which its network loads adverts.
    static AdvertBanner& Create(const char* operation, const std::string& unit, Service::Reply loaded);

private:
    Ref<SceneObject> strip;
};
