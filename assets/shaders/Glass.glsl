// A surface that the world shines through.
#pragma blend alpha
#include "Surface.glsl"
