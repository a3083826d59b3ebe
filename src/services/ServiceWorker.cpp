#include "services/ServiceWorker.h"

#include "engine/core/Members.h"

KIND(Hearthforge::ServiceWorker, Component) {}
