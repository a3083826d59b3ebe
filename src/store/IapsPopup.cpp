#include "store/IapsPopup.h"

#include "engine/core/Members.h"

KIND(IapsPopup, Component) {}

void IapsPopup::ShowIapPopup() {}

void IapsPopup::ShowGemsPopup() {}
