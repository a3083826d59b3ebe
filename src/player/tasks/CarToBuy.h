// Whom a task to buy a car, or to haggle for one, leads to: a seller near its marker whose price the player
// can pay. Who only wants a car goes to the laptop else, which has something for every purse.
#pragma once

class SceneObject;

namespace Hearthforge::CarToBuy {

SceneObject* Near(const SceneObject& market, bool orLaptop); // none: whoever comes there will see
bool IsBeyondMeans();                                        // he has no car, and too little money for one

}
