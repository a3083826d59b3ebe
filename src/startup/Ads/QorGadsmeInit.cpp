#include "startup/Ads/QorGadsmeInit.h"

#include "engine/core/Members.h"

KIND(QorGadsmeInit, Component) {}
