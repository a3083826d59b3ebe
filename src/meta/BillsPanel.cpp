#include "meta/BillsPanel.h"

#include "engine/core/Members.h"

KIND(BillsPanel, Component) {}

void BillsPanel::Refresh() {}
