// Marks the card of the language that is spoken.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class LanguageCardSelection final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<std::string> SelectedChildNames{"Selected", "SelectedTick"};

protected:
    void OnEnabled() override;

private:
    void Refresh();
    bool isListening = false;
};
