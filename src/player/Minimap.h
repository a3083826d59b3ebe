// The small map's buttons.
#pragma once

#include "engine/core/Component.h"

class TownMap;

namespace Hearthforge {

class Minimap final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<TownMap> map;

    void Click_ZoomIn();
    void Click_ZoomOut();

protected:
    void OnStarted() override;

private:
    void Show(float metres) const;
};

}
