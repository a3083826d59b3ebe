// The ears: sounds with a place are heard from where the first active one stands.
#pragma once

#include "engine/core/Component.h"

class AudioListener final : public Component {
    MEMBERS_BY_NAME
};
