// The town's one material: each corner points at a cell of the shared palette, which says colour, surface and
// the light that it gives off itself.
#pragma texture _Palette white
#pragma data _PaletteSurface black
#pragma keyword INDOORS
#pragma color _GlowColor 1 1 1 1 // of what shines by itself; black switches it off
#pragma color _EmissionColor 0 0 0 1 // of its edges, where it is to be noticed
#pragma color _NightSight 0 0 0 1 // what the player sees of his own hands in the dark
#include "Light.glsl"

#ifdef VERTEX

// Centroid: where an edge covers a pixel only in part, its middle may lie beyond the edge.
centroid out vec4 place;
centroid out vec3 normal;
out float openness;
out float leaf;
flat out vec3 albedo;
out vec3 shine;
flat out vec4 surface; // roughness, metal, coat; w: 0 below a roof

void main()
{
    place = WithOne(Place());
    normal = WorldNormal();
    openness = vertexColor.r;
    vec2 at = vertexUv;
#ifdef INDOORS
    at.y += 0.25; // the same colours as they are under a lamp
#endif
    vec4 cell = textureLod(_PaletteSurface, at, 0.0);
    albedo = textureLod(_Palette, at, 0.0).rgb;
    surface = vec4(cell.rgb, at.y < 0.25 ? 1.0 : 0.0); // the palette's lit twins are indoors

    // What sways and is green or golden is leaves. No tree has quite the colour of the next.
    leaf = smoothstep(0.02, 0.2, vertexColor.b) * step(albedo.r, albedo.g * 1.9);
    vec2 root = floor((vec2(instanceX.w, instanceZ.w) + cameraPosition.xz) * 2.0 + 0.5);
    float own = fract(sin(dot(root, vec2(12.99, 78.23))) * 43758.5);
    albedo *= mix(vec3(1.0), mix(vec3(0.80, 0.92, 0.96), vec3(1.24, 1.08, 0.82), own), leaf);
    float strength = cell.a * 16.0;
    strength *= vertexColor.g > 0.5 ? smoothstep(0.0, 0.5, _NightLightIntensity.x) : 1.0; // bulbs are bright at dusk
    strength *= strength < 1.2 ? openness : 1.0; // rooms: the pools of their lamps are baked into the openness
    shine = textureLod(_Palette, at + vec2(0.0, 0.5), 0.0).rgb * _GlowColor.rgb * strength;

    // Rooms with windows: as much of the sky's light as these let in, and lamps that are lit by evening.
    float day = (1.0 - vertexColor.a) * (1.0 - surface.w);
    if (day > 0.0) {
        shine *= mix(0.18, 0.95, smoothstep(0.0, 0.5, _NightLightIntensity.x));
        shine += albedo * sunColor.rgb * (0.20 * day);
        openness *= min(1.5 * day, 1.0);
    }
    float facing = abs(dot(normal, normalize(place.xyz)));
    float seen = 1.0 - 0.7 * _NightLightIntensity.x; // eyes that are used to the dark need less
    shine += _EmissionColor.rgb * seen * (0.012 + 0.45 * pow(1.0 - facing, 4.0));
    shine += albedo * _NightSight.rgb * (_NightLightIntensity.x * facing);
#ifdef SKINNED // eyes that are used to the dark make out the faces of those who are near
    float near = 1.0 - smoothstep(3.0, 15.0, length(place.xyz));
    shine += albedo * (0.09 * _NightLightIntensity.x * facing * near);
#endif
    gl_Position = toClip * vec4(place.xyz, 1.0);
}

#else

centroid in vec4 place;
centroid in vec3 normal;
in float openness;
in float leaf;
flat in vec3 albedo;
in vec3 shine;
flat in vec4 surface;

out vec4 color;

void main()
{
    vec3 position = place.xyz / place.w;
    vec3 facing = normalize(normal);
    Surface here = Surface(albedo, surface.x, surface.y, surface.z, openness);
#ifdef WET
    if (surface.w > 0.0)
        Wet(here, facing, position, 0.0);
#endif
    vec3 light = Light(here, position, facing) + shine;

    // The sun shines through leaves: their shaded side glows, most when one looks towards it.
    float away = 0.5 - 0.5 * dot(facing, sunDirection.xyz);
    float towards = pow(max(dot(normalize(position), sunSeen.xyz), 0.0), 3.0);
    float through = leaf * openness * away * (0.06 + 0.14 * towards) * sunDirection.w;
    light += albedo * vec3(1.10, 1.05, 0.45) * sunColor.rgb * through;
    color = Stored(Fogged(light, position));
}

#endif
