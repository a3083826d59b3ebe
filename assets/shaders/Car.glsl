// The body of a car in one piece. Corners with alpha 0 wear its paint, prints and bumps; those with alpha 1 point at
// a cell of the town's palette: trim, lamps and cabin.
#pragma color _BaseColor 1 1 1 1
#pragma vector _BaseMap_ST 1 1 0 0
#pragma color _GlowColor 1 1 1 1 // of lamps; black switches them off
#pragma float _Braking 0 // 1: the red lamps shine brightly
#pragma float _Smoothness 0.5
#pragma float _Metallic 0
#pragma float _Coat 0
#pragma float _BumpScale 1
#pragma texture _BaseMap white
#pragma data _BumpMap normal
#pragma texture _Palette white
#pragma data _PaletteSurface black
#pragma keyword _NORMALMAP
#include "Light.glsl"

#ifdef VERTEX

// Centroid: where an edge covers a pixel only in part, its middle may lie beyond the edge.
centroid out vec4 place;
centroid out vec3 normal;
out vec4 tangent;
out vec2 uv;
out float openness;
flat out vec4 cell; // of the palette; alpha 0 where the paint is
flat out vec3 cellSurface; // roughness, metal, coat
flat out vec3 shine;
#ifdef WORN
out vec3 body; // the place on the mesh
#endif

void main()
{
    PassValues();
    place = WithOne(Place());
    normal = WorldNormal();
    tangent = vec4(WorldDirection(vertexTangent.xyz), sign(vertexTangent.w));
    uv = vertexUv * _BaseMap_ST.xy + _BaseMap_ST.zw;
    openness = vertexColor.r;
#ifdef WORN
    body = vertexPosition;
#endif

    vec4 found = textureLod(_PaletteSurface, vertexUv, 0.0);
    cell = vec4(textureLod(_Palette, vertexUv, 0.0).rgb, step(0.5, vertexColor.a));
    cellSurface = found.rgb;
    float lit = vertexColor.g > 0.5 ? _NightLightIntensity.x : 1.0;
    vec3 lamp = textureLod(_Palette, vertexUv + vec2(0.0, 0.5), 0.0).rgb;
    float braking = _Braking * step(4.0 * lamp.g, lamp.r);
    shine = lamp * (_GlowColor.rgb + 2.0 * braking) * (found.a * 16.0 * lit * cell.a);
    gl_Position = toClip * vec4(place.xyz, 1.0);
}

#else

centroid in vec4 place;
centroid in vec3 normal;
in vec4 tangent;
in vec2 uv;
in float openness;
flat in vec4 cell;
flat in vec3 cellSurface;
flat in vec3 shine;

out vec4 color;

#ifdef WORN
in vec3 body;

void Wear(inout Surface paint, inout vec3 normal); // by the shader that includes this one
#endif

void main()
{
    vec3 position = place.xyz / place.w;
    vec3 facing = normalize(normal);
#ifdef _NORMALMAP
    vec3 bump = texture(_BumpMap, uv).xyz * 2.0 - 1.0;
    vec3 side = cross(facing, tangent.xyz) * tangent.w;
    vec3 bumped = normalize(bump.z * facing + _BumpScale * (bump.x * tangent.xyz + bump.y * side));
    facing = mix(bumped, facing, cell.a);
#endif
    vec3 finish = mix(vec3(1.0 - _Smoothness, _Metallic, _Coat), cellSurface, cell.a);
    vec4 print = texture(_BaseMap, uv);
    vec3 painted = print.rgb * mix(vec3(1.0), _BaseColor.rgb, print.a); // where it is clear, it covers the paint
    vec3 albedo = mix(painted, cell.rgb, cell.a);
    Surface here = Surface(albedo, finish.x, finish.y, finish.z, openness);
#ifdef WORN
    if (cell.a < 0.5 || (cellSurface.x > 0.28 && cellSurface.z > 0.5)) // also a roof that is painted in another colour
        Wear(here, facing);
#endif
    color = Stored(Fogged(Light(here, position, facing) + shine, position));
}

#endif
