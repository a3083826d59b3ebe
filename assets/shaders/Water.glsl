// Open water: ripples that drift, a colour that lightens towards the horizon, and the sky in it.
#pragma color _BaseColor 0.24 0.51 0.59 1
#pragma vector _MainTex_ST 0.06 0.17 0 0 // ripples of both sizes to the metre; how far they have drifted
#pragma float _Ripples 0.07
#pragma data _MainTex normal
#define IS_WATER
#include "Light.glsl"

#ifdef VERTEX

centroid out vec4 place;
centroid out vec3 normal;
out float openness;

void main()
{
    PassValues();
    place = WithOne(Place());
    normal = WorldNormal();
    openness = vertexColor.r;
    gl_Position = toClip * vec4(place.xyz, 1.0);
}

#else

centroid in vec4 place;
centroid in vec3 normal;
in float openness;

out vec4 color;

void main()
{
    vec3 position = place.xyz / place.w;
    vec2 at = position.xz + cameraPosition.xz;
    vec2 drift = _MainTex_ST.zw, own = cameraPosition.w * vec2(0.011, 0.017);
    vec2 broad = texture(_MainTex, at * _MainTex_ST.x + drift + own).xy;
    vec2 fine = texture(_MainTex, at.yx * _MainTex_ST.y - 1.7 * drift.yx - own).xy;
    float seen = 1.0 / (1.0 + 0.012 * length(position)); // far away they are smaller than a pixel
    vec2 lean = (broad + fine - 1.0) * (_Ripples * seen);
    vec3 facing = normalize(normalize(normal) + vec3(lean.x, 0.0, lean.y));
    Surface here = Surface(_BaseColor.rgb, 0.1, 0.0, 0.9, openness);
#ifdef WET
    Wet(here, facing, position, 1.0);
#endif
    color = Stored(Fogged(Light(here, position, facing), position));
}

#endif
