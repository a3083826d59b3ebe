#include "engine/prefs/Prefs.h"

#include "engine/core/Loop.h"

namespace {

constexpr int AfterEverythingElse = 1000;

const Loop::Hook endOfFrame(Loop::Moment::End, AfterEverythingElse, [] { Prefs::Store().EndOfFrame(); });
const Loop::Hook leave(Loop::Moment::Leave, AfterEverythingElse, [] { Prefs::Store().CommitNow(); });

}

PrefStore& Prefs::Store()
{
    static PrefStore store;
    return store;
}
