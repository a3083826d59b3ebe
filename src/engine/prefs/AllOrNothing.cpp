#include "engine/prefs/AllOrNothing.h"

AllOrNothing::AllOrNothing(PrefStore& written) : store(written), firstWrite(written.replaced.size())
{
    ++store.openScopes;
}

AllOrNothing::~AllOrNothing()
{
    if (!isKept)
        store.Restore(firstWrite);
    if (--store.openScopes == 0)
        store.replaced.clear();
}
