// Hangs in the air and takes the light of its surroundings: steam, dust, smoke, soap.
#pragma color _TintColor 1 1 1 1
#pragma vector _Soft 1 1 0 0
#pragma float _Lamplight 0 // at least so much light, where lamps burn
#pragma texture _MainTex white
#pragma blend alpha
#pragma cull none
#include "Square.glsl"

#ifdef FRAGMENT
void main()
{
    vec4 picture = texture(_MainTex, uv) * _TintColor;
    vec3 light = sunColor.rgb / PI * 0.6 + 0.5 * (ambientAbove.rgb + ambientBelow.rgb);
    light = max(light, vec3(_Lamplight));
    float near = smoothstep(0.4, 2.0, length(position)); // right before the eyes a drop would fill the picture
    color = vec4(mix(picture.rgb * light, fogColor.rgb, Fog()) * sunColor.w, picture.a * Soft(_Soft.xy) * near);
}
#endif
