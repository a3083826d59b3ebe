#include "startup/Ads/QorGadsmeAd.h"

#include "engine/core/Members.h"

KIND(QorGadsmeAd, Component) {}
