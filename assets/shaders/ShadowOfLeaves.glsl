// Of what has no thickness: both faces hold the light off.
#pragma cull none
#include "Shadow.glsl"
