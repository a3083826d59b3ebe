// A mechanic, when one talks to him.
#pragma once

#include "world/TalkingCharacter.h"

namespace Hearthforge {

class CarMechanicScript final : public TalkingCharacter {
    MEMBERS_BY_NAME

public:
    void Talk();
    void TellThatItIsDone(); // to whoever is near

private:
    // What he says under the car, after it, and where it needs nothing.
    std::vector<std::string> atWork, done, nothingToDo;
};

}
