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
    void AskForRepair();

    // What he says before the work, under the car, after it, and where it needs nothing.
    std::vector<std::string> hello, atWork, done, nothingToDo;
};

}
