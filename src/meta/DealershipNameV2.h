// The second economy names the dealership by itself; the player may rename it.
#pragma once

#include <string>

namespace DealershipNameV2 {

std::string DefaultName();
bool CanRename();
void OpenRename();
bool Renaming();
void Save(const std::string& typed);

}
