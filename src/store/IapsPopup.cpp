#include "store/IapsPopup.h"

#include "engine/core/Members.h"
#include "ui/panels/PanelHandle.h"

KIND(IapsPopup, Component) {}

bool IapsPopup::HasStore()
{
    return PanelHandle(PanelId::IapPopup).GetComponent<IapsPopup>() != nullptr;
}

void IapsPopup::ShowIapPopup() {}

void IapsPopup::ShowGemsPopup() {}
