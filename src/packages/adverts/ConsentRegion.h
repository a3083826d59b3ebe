// Where the law wants consent to adverts, and whether this device is surely elsewhere.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace ConsentRegion {

std::vector<std::string> DeviceCountries(); // of SIM, network and language, as far as they are known
bool NeedsConsent(const std::vector<std::string>& countries); // any of them
bool SurelyOutside(const std::vector<std::string>& countries);
std::string Clean(std::string_view code);

}
