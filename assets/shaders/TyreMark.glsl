// Rubber on the road: dark along a strip, softer to its sides, in grooves as the tyre has them.
#pragma color _TintColor 0.12 0.12 0.13 0.6
#pragma blend multiply
#pragma cull none
#include "Square.glsl"

#ifdef FRAGMENT
void main()
{
    float across = abs(uv.y * 2.0 - 1.0);
    float grooves = 0.82 + 0.18 * cos(across * 15.0);
    float dark = min(4.0 * (1.0 - across), 1.0) * grooves * _TintColor.a * (1.0 - Fog());
    color = vec4(mix(vec3(1.0), _TintColor.rgb, dark), 1.0);
}
#endif
