#include "player/HomelessNpc.h"

namespace HomelessNpc {

void OnDealershipLoaded() {}

}
