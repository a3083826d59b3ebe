// Whom a task to buy a car, to haggle for one or to inspect it leads to: a seller near its marker, whose
// price the player can pay if he is to buy. Who only wants a car goes to the laptop else, which has something
// for every purse.
#pragma once

class SceneObject;

namespace Hearthforge::CarToBuy {

enum class Wish { AnyCar, ThisMarket, Look };

SceneObject* Near(const SceneObject& market, Wish wish); // none: whoever comes there will see
bool IsBeyondMeans();                                    // he has no car, and too little money for one

}
