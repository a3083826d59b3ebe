// For tests of one or both economies: each begins with an empty save, in the first.
#pragma once

#include "engine/prefs/Prefs.h"
#include "packages/cloud/RemoteConfig.h"
#include "state/EconomyService.h"

#include <gtest/gtest.h>

class EconomyTesting : public testing::Test {
protected:
    EconomyTesting() { Reset(); }
    ~EconomyTesting() override { Reset(); }

    static void Play(const char* variant)
    {
        Prefs::SetText("EconomyVariant", variant);
        Prefs::SetInt("v2_tut_step", 16);
        EconomyService::StartAnew();
    }

private:
    static void Reset()
    {
        Prefs::DeleteAll();
        RemoteConfig::ForgetAll();
        EconomyService::StartAnew();
    }
};
