#include "packages/store/ShownByStore.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "packages/store/StoreService.h"

KIND(ShownByStore, Component)
{
    FIELD(isConnected);
}

void ShownByStore::OnCreated()
{
    Object().SetActive(isConnected == StoreService::IsConnected());
}
