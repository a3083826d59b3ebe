// The week's event of the second economy.
#pragma once

namespace EventsV2 {

void TrackProgress(); // after a counter has grown

}
