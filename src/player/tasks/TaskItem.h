// One task of the objective list, with how far the player is. Written in assets/records/tasks.
#pragma once

#include "engine/ui/Sprite.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Hearthforge {

struct TaskItem {
    static constexpr const char* Visit = "Visit"; // an objective: he comes to the marker

    int32_t ID = 0; // they are done in this order
    std::string Description;
    SpritePtr Icon;
    std::string ObjectiveName; // reports of this name count, or the deeds of his life
    int32_t TotalAmount = 1;   // of them
    int32_t CoinAmount = 0;    // as the first economy pays it
    bool GivesCar = false;     // an old one
    int32_t NextTaskIDToAssign = 0;

    // Told when the task is assigned and when it is done; objects go by their names.
    std::string Starting_Object, Starting_Event_Name;
    std::string End_Object, End_Event_Name;

    bool ShowMarker = false; // the arrow points at that object
    std::string MarkerName;
    std::string Place;         // its name, beside which the row tells how far it is
    bool ShowNaviPath = false; // and its child of that name is shown
    std::string NaviPathObjectName;

    // Of an errand: when he can do it
    int32_t Economy = 0; // that has it; 0: both do
    int32_t FromLevel = 0, FromDay = 0;
    int32_t Coins = 0, Gems = 0;    // that it takes, as he pays them
    int32_t Within = 0;             // not before only so many reports are missing; 0: always
    std::vector<std::string> Needs; // words of TaskNeeds.cpp
    int32_t ComesAgainAfter = 0;    // days; 0: never
    bool IsUrgent = false;          // it comes before all others, and before the first steps are done

    int32_t Amount = 1; // reports still missing
    bool isDone = false;
    bool isAssigned = false;
};

}
