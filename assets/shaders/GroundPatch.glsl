// Darkens the ground around the middle of a square.
#pragma color _TintColor 0.1 0.11 0.13 0.8
#pragma blend multiply
#pragma cull none
#include "Square.glsl"

#ifdef FRAGMENT
void main()
{
    float dark = min(1.5 * Soft(vec2(1.0)), 1.0) * _TintColor.a * (1.0 - Fog());
    color = vec4(mix(vec3(1.0), _TintColor.rgb, dark), 1.0);
}
#endif
