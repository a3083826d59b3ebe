#include "ui/loading/OpenSceneManager.h"

#include "engine/content/Scenes.h"
#include "engine/core/Members.h"

KIND(OpenSceneManager, Component)
{
    OPERATION(OpenScene);
}

void OpenSceneManager::OpenScene(const std::string& name)
{
    Scenes::Load(name);
}
