// All that a player sees and can use, written down, so that one look can be compared with a later one.
//
//     const Sights before = LookRound(play);
//     ...
//     EXPECT_EQ(Differences(before, LookRound(play)), "");
#pragma once

#include <filesystem>
#include <map>
#include <string>

class Play;

using Sights = std::map<std::string, std::string>; // what there is, by where one finds it

Sights LookRound(Play& play); // from where he stands, and through all of his pages

std::string Differences(const Sights& before, const Sights& after); // a line each

void Keep(const Sights& sights, const std::filesystem::path& file);
Sights Remember(const std::filesystem::path& file);
