/*
 * Passes each request on to PanelLoader with the id alone. As no pointer is kept, a handle stays
 * usable after its panel was released: the next call simply looks it up or loads it again.
 */
#include "ui/panels/PanelHandle.h"

#include "ui/panels/PanelLoader.h"

SceneObject* PanelHandle::Instance() const
{
    return PanelLoader::GetInstance(id);
}

bool PanelHandle::activeSelf() const
{
    const SceneObject* panel = Instance();
    return panel && panel->IsActiveItself();
}

bool PanelHandle::activeInHierarchy() const
{
    const SceneObject* panel = Instance();
    return panel && panel->IsActive();
}

SceneObject* PanelHandle::Load() const
{
    return PanelLoader::Load(id);
}

void PanelHandle::SetActive(bool value) const
{
    PanelLoader::SetActive(id, value);
}

void PanelHandle::PreloadAsync() const
{
    PanelLoader::PreloadAsync(id);
}

void PanelHandle::Release() const
{
    PanelLoader::Release(id);
}

// On an unknown name the handle keeps its old value.
bool ValueFromText(PanelHandle& handle, std::string_view prefabName)
{
    PanelId id;
    if (!PanelIds::TryFromPrefabName(prefabName, id))
        return false;
    handle = id;
    return true;
}
