// Where the service for adverts in the world would be started, which nothing uses yet.
#pragma once

#include "engine/core/Component.h"

class QorGadsmeInit final : public Component {
    MEMBERS_BY_NAME
};
