#include "town/SceneMarks.h"

#include "engine/core/Members.h"

KIND(BoxoScript, Component) {}
KIND(LevelSetupBuilder, Component) {}
KIND(AvatarSpawnLocation, Component) {}
KIND(ArrowPointer, Component) {}

void AvatarSpawnLocation::OnStarted()
{
    activeCarObject = Object().Parent().Get();
}

void ArrowPointer::OnEnabled()
{
    Object().SetActive(false);
}
