// Whom a task to buy a car leads to: a seller near its marker whose price the player can pay, or else the
// laptop, which has something for every purse.
#pragma once

class SceneObject;

namespace Hearthforge::CarToBuy {

SceneObject* Near(const SceneObject& market); // none: whoever comes there will see

}
