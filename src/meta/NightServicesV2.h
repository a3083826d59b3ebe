// The second economy's services are closed at night.
#pragma once

namespace NightServicesV2 {

bool Closed();

}
