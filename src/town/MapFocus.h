// Where the player should go next: these pins of the map stand out, and all others fade.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <string_view>
#include <vector>

class MapFocus final : public Component {
    MEMBERS_BY_NAME

public:
    static Event<> Changed;
    static const std::vector<std::string_view>* Current(); // names of places; none: all are alike

protected:
    void OnFrame() override;
    void OnDisabled() override;

private:
    static void Apply(const std::vector<std::string_view>* names);

    double nextCheck = 0;
};
