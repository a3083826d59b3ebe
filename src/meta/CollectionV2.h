// The album of all models that the player has sold in the second economy, with gems for each new page.
#pragma once

#include "meta/TaskInfo.h"

#include <string_view>
#include <vector>

namespace Economy {
struct CarModelDefV2;
}

namespace CollectionV2 {

void Sold(int32_t carId);

std::vector<TaskInfo> Tasks();                               // pages to claim
const Economy::CarModelDefV2* ModelOf(std::string_view key); // none: it isn't a page

}
