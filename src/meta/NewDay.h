// A day of the real calendar may begin while one plays, or while the machine sleeps: this part of the display
// then brings what the new day has.
#pragma once

#include "engine/core/Component.h"

class NewDay final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;

private:
    void Greet();
};
