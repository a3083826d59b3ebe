// Brings every template and panel to life in the running game, for a few frames and without a display, and
// lists what fails: what the log calls an error, a crash, and what never ends. It plays in German: authored
// texts that stay English don't go through the languages. Errands are checked there, too.
#pragma once

#include <string>
#include <vector>

struct LiveFindings {
    std::vector<std::string> faults;
    std::vector<std::string> fixedTexts;
};

LiveFindings CheckLife(); // before anything of the engine has started in this process
