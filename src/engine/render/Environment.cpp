#include "engine/render/Environment.h"

Environment& Environment::Current()
{
    static Environment environment;
    return environment;
}
