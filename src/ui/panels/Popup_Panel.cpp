#include "ui/panels/Popup_Panel.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"

KIND(QorMenu::Popup_Panel, QorMenu::Qor_BasePanel)
{
    FIELD(closeButton);
}

void QorMenu::Popup_Panel::OnCreated()
{
    if (closeButton)
        closeButton->onClick.Add(this, [this] {
            if (const auto tapped = onTap) // which may set another
                tapped();
        });
}
