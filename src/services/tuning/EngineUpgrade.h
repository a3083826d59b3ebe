// The page of the tuning garage for engine, brakes and cabin, each on a tab of its own.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

namespace QorMenu {
class MultipleSelection_Panel;
}

namespace Hearthforge {

class EngineUpgrade final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<QorMenu::MultipleSelection_Panel> selectionPanel;
    std::vector<std::string> views; // of the garage's camera, one for each tab

    void ShowPage(int32_t index);

protected:
    void OnCreated() override;
    void OnDisabled() override;
};

}
