// Rings in the morning, at noon and in the evening, from its place in the tower.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Routine.h"

#include <memory>

class AudioSource;
struct GameSound;

class ChurchBell final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<GameSound> stroke;

protected:
    void OnFrame() override;

private:
    Routine Strike();

    int32_t lastHour = -1; // not known yet
};
