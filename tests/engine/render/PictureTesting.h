// Compares what the renderer draws with small pictures kept beside the tests.
//
// Drivers round differently, so a few pixels may differ, and all of them a little. A picture that doesn't
// match is written to build/pictures; copy it from there once you have looked at it.
#pragma once

#include "engine/render/Image.h"

#include <gtest/gtest.h>

testing::AssertionResult LooksLike(const Image& image, const std::string& name);
