#include "town/MinimapOptions.h"

#include "engine/core/Members.h"

KIND(MinimapOptions, Component) {}

void MinimapOptions::UpdateUi() {}
