// A surface with its own colour and pictures: car paint, rims, plates, signs and what is made at run time.
#pragma color _BaseColor 1 1 1 1
#pragma color _EmissionColor 0 0 0 1
#pragma vector _BaseMap_ST 1 1 0 0
#pragma float _Smoothness 0.5
#pragma float _Metallic 0
#pragma float _Coat 0
#pragma float _BumpScale 1
#pragma texture _BaseMap white
#pragma data _BumpMap normal
#pragma texture _EmissionMap white
#pragma keyword _NORMALMAP
#pragma keyword _EMISSION
#include "Light.glsl"

#ifdef VERTEX

// Centroid: where an edge covers a pixel only in part, its middle may lie beyond the edge.
centroid out vec4 place;
centroid out vec3 normal;
out vec4 tangent;
out vec2 uv;
out float openness;

void main()
{
    PassValues();
    place = WithOne(Place());
    normal = WorldNormal();
    tangent = vec4(WorldDirection(vertexTangent.xyz), sign(vertexTangent.w));
    uv = vertexUv * _BaseMap_ST.xy + _BaseMap_ST.zw;
    openness = vertexColor.r;
    gl_Position = toClip * vec4(place.xyz, 1.0);
}

#else

centroid in vec4 place;
centroid in vec3 normal;
in vec4 tangent;
in vec2 uv;
in float openness;

out vec4 color;

void main()
{
    vec3 position = place.xyz / place.w;
    vec3 facing = normalize(normal);
#ifdef _NORMALMAP
    vec3 bump = texture(_BumpMap, uv).xyz * 2.0 - 1.0;
    vec3 side = cross(facing, tangent.xyz) * tangent.w;
    facing = normalize(bump.z * facing + _BumpScale * (bump.x * tangent.xyz + bump.y * side));
#endif
    vec4 base = texture(_BaseMap, uv) * _BaseColor;
    float coat = _Coat;
#if defined(TRANSPARENT) && defined(REFLECTION_PROBE)
    coat /= max(base.a, 0.05); // a pane mirrors as much however clear it is
#endif
    Surface here = Surface(base.rgb, 1.0 - _Smoothness, _Metallic, coat, openness);
#if defined(WET) && !defined(TRANSPARENT)
    Wet(here, facing, position, step(0.7, coat));
#endif
    vec3 light = Light(here, position, facing);
#ifdef _EMISSION
    light += texture(_EmissionMap, uv).rgb * _EmissionColor.rgb;
#endif
    color = Stored(Fogged(light, position));
#ifdef TRANSPARENT
    color.a = base.a;
#endif
}

#endif
