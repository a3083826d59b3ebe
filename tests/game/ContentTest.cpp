// Everything that is written in assets/ resolves: kinds, fields, handlers, references and files. And it
// works.
#include "app/GroundBake.h"
#include "app/LiveCheck.h"
#include "engine/content/ContentCheck.h"
#include "engine/device/OffscreenContext.h"

#include <gtest/gtest.h>

TEST(Content, HasNoFaults)
{
    const OffscreenContext context; // materials compile their shaders
    for (const std::string& fault : CheckContent())
        ADD_FAILURE() << fault;
}

TEST(Content, ComesToLifeInGermanToo)
{
    const LiveFindings findings = CheckLife();
    for (const std::string& fault : findings.faults)
        ADD_FAILURE() << fault;
    for (const std::string& text : findings.fixedTexts)
        ADD_FAILURE() << "not in German: " << text;
}

TEST(Content, TheWalkableGroundIsThatOfTheScenes)
{
    for (const std::string& fault : GroundBake::Check())
        ADD_FAILURE() << fault;
}
