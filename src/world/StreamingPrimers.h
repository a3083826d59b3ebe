// What is in sight in the first seconds of each level, recorded once: it is loaded before everything else.
#pragma once

#include "world/CellDatabase.h"

namespace Dunmarrow::Streaming {

struct StreamingPrimers {
    struct Entry {
        std::string levelId;
        std::string levelName; // for people
        float recordedSeconds = 0;
        int32_t hadCutscene = 0;
        std::vector<GridPlace> cells;
        std::vector<GridPlace> tiles;
    };
    std::vector<Entry> entries;

    Entry* Find(std::string_view levelId);
    Entry& GetOrAdd(std::string_view levelId);
};

}
