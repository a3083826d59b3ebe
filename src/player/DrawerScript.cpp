/*
 * Registers the drawer as a component without any named fields.
 */
#include "player/DrawerScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::DrawerScript, Component) {}
