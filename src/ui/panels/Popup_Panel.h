// A dialog with a button that closes it, however its owner wants that done.
#pragma once

#include "ui/panels/Qor_BasePanel.h"

class Button;

namespace QorMenu {

class Popup_Panel final : public Qor_BasePanel {
    MEMBERS_BY_NAME

public:
    Ref<Button> closeButton;
    std::function<void()> onTap;

protected:
    void OnCreated() override;
};

}
