#include "trading/KeyHandover.h"

#include "engine/core/Members.h"

KIND(KeyHandover, Component)
{
    FIELD(key);
}

Ref<KeyHandover> KeyHandover::instance;

void KeyHandover::OnCreated()
{
    instance = this;
}

KeyHandover* KeyHandover::Instance()
{
    return instance.Get();
}

void KeyHandover::Give(Hearthforge::CarSellerScript* /*seller*/) {}

bool KeyHandover::Busy()
{
    return instance && instance->running;
}

bool KeyHandover::Ignores(const Collider& /*collider*/)
{
    return false;
}
