// Darkens the ground below what stands there: a square with round corners, soft at its edge.
#pragma color _TintColor 0.1 0.11 0.13 0.8
#pragma blend multiply
#pragma cull none
#include "Square.glsl"

#ifdef FRAGMENT
void main()
{
    vec2 square = (uv * 2.0 - 1.0) * (uv * 2.0 - 1.0);
    float inside = 1.0 - sqrt(length(square));
    float dark = smoothstep(0.0, 0.42, inside) * _TintColor.a * (1.0 - Fog());
    color = vec4(mix(vec3(1.0), _TintColor.rgb, dark), 1.0);
}
#endif
