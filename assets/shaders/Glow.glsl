// Gives off light and lets the world shine through: neon, beams, lit dust.
#pragma color _TintColor 1 1 1 1
#pragma float _Brightness 1
#pragma vector _Soft 1 1 0 0
#pragma texture _MainTex white
#pragma blend add
#pragma cull none
#include "Square.glsl"

#ifdef FRAGMENT
void main()
{
    vec4 picture = texture(_MainTex, uv) * _TintColor;
    color = vec4(picture.rgb * (_Brightness * sunColor.w), picture.a * Soft(_Soft.xy) * (1.0 - Fog()));
}
#endif
