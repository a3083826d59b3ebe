// The man who lives behind the dealership.
#pragma once

namespace HomelessNpc {

void OnDealershipLoaded(); // he finds his corner again

}
