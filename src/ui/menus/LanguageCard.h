// Chooses a language.
#pragma once

#include "engine/core/Component.h"

#include <string>

class LanguageCard final : public Component {
    MEMBERS_BY_NAME

public:
    std::string language;

    void Choose();
};
