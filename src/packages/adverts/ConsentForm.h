// Asks the player whether adverts may be chosen for him.
#pragma once

#include "engine/core/Component.h"

#include <functional>

class ConsentForm final : public Component {
    MEMBERS_BY_NAME

public:
    static void Open(std::function<void(bool isAccepted)> answered);

    void Answer(bool isAccepted);

private:
    std::function<void(bool)> answered;
};
