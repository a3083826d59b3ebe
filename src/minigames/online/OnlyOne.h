// Controllers of which the newest counts: it ends the one before it.
#pragma once

#include "engine/core/SceneObject.h"

namespace OnlyOne {

template <class T>
void TakeOver(Ref<T>& instance, T& newest)
{
    const Ref<T> older = instance;
    instance = &newest;
    if (older && older.Get() != &newest)
        older->Object().Destroy();
}

}
