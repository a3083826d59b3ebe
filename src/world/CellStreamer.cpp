#include "world/CellStreamer.h"

#include "engine/core/Members.h"

KIND(CellStreamer, Component) {}

Ref<CellStreamer> CellStreamer::Active;
