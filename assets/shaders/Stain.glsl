// A spot where ground is worn, damp or oily: a little darker than what lies around, with a ragged edge.
#pragma color _TintColor 0.72 0.70 0.68 1
#pragma blend multiply
#pragma cull none
#include "Square.glsl"

#ifdef FRAGMENT
void main()
{
    vec2 at = position.xz + cameraPosition.xz;
    float ragged = sin(at.x * 1.9 + 2.2 * sin(at.y * 1.3)) * sin(at.y * 2.1 + 1.8 * sin(at.x * 1.1)) +
                   0.5 * sin(at.x * 5.3 + 2.0 * sin(at.y * 4.1)) * sin(at.y * 6.1 + at.x);
    float soft = Soft(vec2(1.0));
    float dark = smoothstep(0.25, 0.75, soft + 0.45 * ragged * min(3.0 * soft, 1.0)) * min(4.0 * soft, 1.0);
    color = vec4(mix(vec3(1.0), _TintColor.rgb, dark * _TintColor.a * (1.0 - Fog())), 1.0);
}
#endif
