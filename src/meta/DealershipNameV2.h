// The second economy names the dealership by itself; the player may rename it on his laptop.
#pragma once

#include <string>

namespace DealershipNameV2 {

std::string DefaultName();

void OpenRename();
bool Renaming(); // until that is closed
void Save(const std::string& typed);

}
