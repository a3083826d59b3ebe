#include "engine/core/Scene.h"

#include "engine/core/SceneObject.h"

#include <algorithm>

namespace {

std::vector<Scene*> scenes;
Scene* activeScene = nullptr;
Scene* keptScene = nullptr;
int lastNumber = 0;

}

Scene* Scene::Create(std::string_view name, bool isLive)
{
    Scene* scene = new Scene;
    scene->name = name;
    scene->number = ++lastNumber;
    scene->isLive = isLive;
    scenes.insert(keptScene ? scenes.end() - 1 : scenes.end(), scene);
    return scene;
}

void Scene::GoLive()
{
    isLive = true;
    SceneObject::UpdateActivityOf(roots);
}

void Scene::TakeChildrenOf(SceneObject& holder)
{
    roots.Reserve(roots.size() + holder.children.size());
    for (SceneObject* child : std::exchange(holder.children, {}))
        child->Attach(nullptr, this);
    if (isLive)
        SceneObject::UpdateActivityOf(roots);
}

void Scene::Unload()
{
    isLive = false;
    SceneObject::UpdateActivityOf(roots);
    while (!Roots().empty())
        Roots().back()->Destroy();
    std::erase(scenes, this);
    if (activeScene == this)
        activeScene = nullptr;
    if (keptScene == this)
        keptScene = nullptr;
    delete this;
}

const std::vector<Scene*>& Scene::All()
{
    return scenes;
}

Scene* Scene::Active()
{
    if (!activeScene) {
        const auto other =
            std::ranges::find_if(scenes, [](const Scene* scene) { return scene != keptScene; });
        activeScene = other != scenes.end() ? *other : Create("");
    }
    return activeScene;
}

void Scene::SetActive(Scene* scene)
{
    activeScene = scene;
}

Scene* Scene::Find(std::string_view name)
{
    const auto found = std::ranges::find(scenes, name, &Scene::name);
    return found != scenes.end() ? *found : nullptr;
}

Scene* Scene::Kept()
{
    if (!keptScene)
        keptScene = Create("Kept");
    return keptScene;
}

bool Scene::ComesBefore(const Scene* left, const Scene* right)
{
    return std::ranges::find(scenes, left) < std::ranges::find(scenes, right);
}
