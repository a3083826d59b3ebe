#include "packages/store/StoreButton.h"

#include "engine/core/Members.h"

KIND(StoreButton, Component)
{
    FIELD(productId);
}
