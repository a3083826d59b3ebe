// Whom a task to buy a car, to haggle for one or to look under its bonnet leads to: a seller near its marker
// with whom that can still be done. Who only wants a car goes to the laptop else, which has something for
// every purse.
#pragma once

#include <string_view>

class SceneObject;

namespace Hearthforge::CarToBuy {

inline constexpr float MarketSize = 150; // m: whoever is nearer to its marker is there

SceneObject* Near(const SceneObject& market, std::string_view deed); // none: whoever comes there will see
SceneObject* BesideHim(std::string_view deed); // wherever he is; none: no seller for him there
SceneObject* AtLaptop(std::string_view deed);  // none: it has nothing for that, or nothing that he can pay
bool IsAgreedBesideHim();                      // he has only to pay for a car that stands there
bool IsBeyondMeans();                          // he has no car, and too little money for one

}
