// How the money that adverts have brought is sorted for reports.
#pragma once

#include <string>
#include <string_view>

namespace AdRevenue {

std::string NormalizeAdFormat(std::string_view format); // each network has its own names
std::string Bucket(double dollars);                     // "0.050+"; "0" below all of them
double TestFactor();                                    // how much nearer the amounts are in the test mode

}
