// A surface that the world shines through.
#pragma blend alpha
#define TRANSPARENT
#include "Surface.glsl"
