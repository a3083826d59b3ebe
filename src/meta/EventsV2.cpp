#include "meta/EventsV2.h"

void EventsV2::TrackProgress() {}
