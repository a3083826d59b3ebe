// A note that the player picks up to read; then it is gone.
#pragma once

#include "engine/core/Component.h"

#include <string>

class MeshRenderer;

namespace Hearthforge {

class NoteScript final : public Component {
    MEMBERS_BY_NAME

public:
    std::string noteText;
    bool isReading = false;
    Ref<MeshRenderer> meshRenderer;

    void Read();
    void Unread();
};

}
