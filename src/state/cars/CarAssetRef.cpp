#include "state/cars/CarAssetRef.h"

#include "engine/core/Members.h"
#include "state/cars/CarLoader.h"

KIND(CarAssetRef, Component)
{
    FIELD(key);
}

CarAssetRef::~CarAssetRef()
{
    if (registered)
        CarLoader::RemoveInstance(key);
}

void CarAssetRef::Register(const std::string& carKey)
{
    if (registered)
        return;
    registered = true;
    key = carKey;
    CarLoader::AddInstance(key);
}

void CarAssetRef::OnCreated()
{
    if (!key.empty())
        Register(std::string(key));
}
