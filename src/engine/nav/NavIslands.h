// Takes out of the walkable ground what nobody can get to, such as roofs and the inside of closed houses: who
// looks for a place for somebody would find it there.
#pragma once

struct NavData;

void RemoveIslands(NavData& data);
