// The place of an advert from the service for adverts in the world, which nothing uses yet.
#pragma once

#include "engine/core/Component.h"

class QorGadsmeAd final : public Component {
    MEMBERS_BY_NAME
};
