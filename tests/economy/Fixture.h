// The economy as it ships, and one save to draw for.
#pragma once

#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"

#include <gtest/gtest.h>

#include <string_view>

class EconomyTest : public testing::Test {
protected:
    static constexpr std::string_view SaveId = "0123456789abcdef0123456789abcdef";
    Economy::EconomyProfileV2 profile;
    std::vector<Economy::CarModelDefV2> catalog = Economy::CarCatalogV2::CreateDefault();
};
