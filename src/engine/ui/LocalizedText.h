// Keeps the label beside it in the player's language. Whoever writes a text of his own removes this first, or
// switches it off.
#pragma once

#include "engine/core/Component.h"

#include <string>

class LocalizedText final : public Component {
    MEMBERS_BY_NAME

public:
    std::string term; // empty: the label's authored text is its own term

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Write();

    std::string fallback;
};
