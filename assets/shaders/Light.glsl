// How light falls on things: sun or moon with shadows, the sky from above and the ground from below, the
// nearest lamps, the town's baked lamps, and the beam of the car that the player drives.
#pragma keyword PLOVAN_NIGHT_LIGHT
#pragma keyword LAMPS
#pragma keyword NO_SHADOWS
#pragma keyword REFLECTION_PROBE
#pragma keyword WET

uniform vec4 _NightLightIntensity;
uniform vec4 _Weather; // x: how wet all is that lies open, y: how hard it rains

#ifdef FRAGMENT

uniform sampler2DShadow _ShadowMap; // two cascades side by side

uniform vec4 _HeadlightPos;   // w: range
uniform vec4 _HeadlightDir;   // w: cosine of the outer angle
uniform vec4 _HeadlightColor; // w: cosine of the inner angle

uniform sampler2D _NightLightTex;
uniform vec4 _NightLightRect;   // corner x and z, 1 / width, 1 / depth
uniform vec4 _NightLightHeight; // of the lowest ground; above ground where the light ends, and the lamps; rise in alpha
uniform sampler2D _NightLightTex2;
uniform vec4 _NightLightRect2;
uniform vec4 _NightLightHeight2;

struct Surface {
    vec3 albedo;
    float roughness;
    float metal;
    float coat;
    float openness; // 0 in a closed corner
};

float ShadowAt(vec3 place, float cascade)
{
    vec2 texel = vec2(1.0 / 4096.0, 1.0 / 2048.0);
    vec2 at = vec2((place.x + cascade) * 0.5, place.y);
    return 0.25 * (texture(_ShadowMap, vec3(at + texel * vec2(-0.4, 0.9), place.z)) +
                   texture(_ShadowMap, vec3(at + texel * vec2(0.9, 0.4), place.z)) +
                   texture(_ShadowMap, vec3(at + texel * vec2(0.4, -0.9), place.z)) +
                   texture(_ShadowMap, vec3(at + texel * vec2(-0.9, -0.4), place.z)));
}

// The cascade is chosen before the picture is read, since software drivers take both ways of a branch.
float Sunlit(vec3 position, vec3 normal)
{
    vec3 near = (toShadow[0] * vec4(position + normal * 0.02, 1.0)).xyz;
    vec3 far = (toShadow[1] * vec4(position + normal * 0.08, 1.0)).xyz;
    vec3 fromNear = abs(near - 0.5), fromFar = abs(far - 0.5);
    bool isNear = max(fromNear.x, fromNear.y) < 0.495;
    float lit = ShadowAt(isNear ? near : far, isNear ? 0.0 : 1.0);
    float end = isNear ? 0.0 : smoothstep(0.42, 0.495, max(fromFar.x, fromFar.y));
    return mix(1.0, lit, sunDirection.w * (1.0 - end));
}

// Light of one lamp that falls on a surface, already divided by pi.
vec3 LampLight(vec4 lamp, vec4 color, vec4 direction, vec3 position, vec3 normal)
{
    vec3 way = lamp.xyz - position;
    float square = dot(way, way);
    vec3 to = way * inversesqrt(square);
    float edge = clamp(1.0 - square * square / (lamp.w * lamp.w * lamp.w * lamp.w), 0.0, 1.0);
    float cone = clamp((dot(-to, direction.xyz) - color.w) * direction.w, 0.0, 1.0);
    return color.rgb * (max(dot(normal, to), 0.0) * edge * edge * cone / (PI * max(square, 0.05)));
}

// A headlight reaches far and lights even a road that it barely grazes, so that the driver sees where it leads.
// It is cut off towards above, or the trees ahead would outshine the road.
vec3 BeamLight(vec3 position, vec3 normal)
{
    vec3 way = position - (_HeadlightPos.xyz - cameraPosition.xyz);
    float far = length(way) + 0.001;
    float fade = max(1.0 - far * far / (_HeadlightPos.w * _HeadlightPos.w + 0.001), 0.0);
    float cone = smoothstep(_HeadlightDir.w, _HeadlightColor.w + 0.001, dot(way, _HeadlightDir.xyz) / far);
    float facing = clamp(-6.0 * dot(normal, way) / far, 0.0, 1.0);
    float low = 1.0 - 0.85 * smoothstep(0.0, 0.12, way.y / far);
    return _HeadlightColor.rgb * (1.6 * fade * cone * facing * low);
}

#ifdef PLOVAN_NIGHT_LIGHT
vec3 BakedLight(sampler2D picture, vec4 rect, vec4 height, vec3 position, vec3 normal)
{
    position += cameraPosition.xyz;
    vec2 at = (position.xz - rect.xy) * rect.zw;
    vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
    vec4 light = textureLod(picture, at, 0.0);
    float above = position.y - height.x - light.a * height.w;
    float low = clamp(1.0 - above / height.y, 0.0, 1.0);
    float lampAbove = clamp(1.0 - above / max(height.z, 0.01), -1.0, 1.0);
    float facing = 0.5 + 0.5 * normal.y * lampAbove; // lamps stand all around: faces and the sides of cars get half
    return light.rgb * (1.5 * inside.x * inside.y * low * facing * _NightLightIntensity.x);
}

// The lamps in a wet street: what the ground mirrors reaches their light at one height or another, and so each
// draws a streak towards the eyes.
vec3 LampsInWater(vec3 position, vec3 mirrored)
{
    vec3 sum = vec3(0.0);
    vec2 slope = mirrored.xz / max(mirrored.y, 0.06);
    for (int i = 0; i < 3; ++i) {
        float high = 1.0 + 1.6 * float(i);
        vec2 at = (position.xz + cameraPosition.xz + slope * high - _NightLightRect.xy) * _NightLightRect.zw;
        vec3 light = textureLod(_NightLightTex, clamp(at, 0.0, 1.0), 0.0).rgb;
        sum += light * light.r * light.r;
    }
    float seen = _NightLightIntensity.x * mix(3.0, 1.0, _NightLightIntensity.x); // also by day, when clouds have lit them
    return sum * (0.7 * seen);
}
#endif

// Rings of the drops that fall on water, as a slope.
vec2 Rings(vec2 at)
{
    vec2 cell = floor(at);
    float chance = fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453);
    float age = fract(cameraPosition.w * 1.3 + chance);
    vec2 way = at - cell - 0.5 - 0.3 * vec2(cos(chance * 40.0), sin(chance * 40.0));
    float far = length(way) + 0.001;
    float ring = smoothstep(0.07, 0.0, abs(far - 0.42 * age)) * (1.0 - age);
    return way / far * ring * sin((far - 0.42 * age) * 45.0);
}

// Rain darkens what lies open and lays a film on it that mirrors; where the ground is low it stands in puddles.
void Wet(inout Surface surface, inout vec3 normal, vec3 position, float isWater)
{
    float wet = _Weather.x * smoothstep(0.55, 0.95, normal.y) * smoothstep(0.5, 0.9, surface.openness);
    if (wet <= 0.0)
        return;
    vec3 albedo = surface.albedo;
    float green = smoothstep(0.05, 0.25, (albedo.g - max(albedo.r, albedo.b)) / (albedo.g + 0.01)); // grass drinks
    vec2 at = position.xz + cameraPosition.xz;
    float low = sin(at.x * 0.71 + 1.9 * sin(at.y * 0.37)) * sin(at.y * 0.83 + 1.7 * sin(at.x * 0.29)) +
                0.35 * sin(at.x * 2.3 + at.y * 1.1) * sin(at.y * 2.9 - at.x * 0.7);
    float isGround = (1.0 - step(0.3, surface.coat)) * smoothstep(0.985, 0.999, normal.y) * (1.0 - green);
    float puddle = max(smoothstep(0.30, 0.52, low) * isGround, isWater);
    float film = wet * (1.0 - 0.85 * green);

    surface.albedo *= mix(1.0, mix(0.40, 0.26, puddle), wet * (1.0 - isWater) * (1.0 - 0.6 * green));
    surface.roughness = mix(surface.roughness, mix(0.40, 0.05, puddle), film);
    surface.coat = max(surface.coat, film * mix(0.62, 1.00, puddle));
    float drops = _Weather.y * (1.0 - smoothstep(4.0, 13.0, length(position))) * max(isGround * (0.25 + 0.75 * puddle), isWater);
    vec2 rings = (Rings(at * 2.2) + Rings(at * 3.1 + 7.3)) * (0.16 * drops);
    normal = normalize(mix(normal, vec3(0.0, 1.0, 0.0), puddle * wet) + vec3(rings.x, 0.0, rings.y));
}

// What stands around, as a smooth thing mirrors it: ground, a dark edge of houses and trees, and a sky that is
// brightest right above them. The edge is what makes paint look polished.
vec3 Reflection(vec3 direction, float roughness)
{
    float blur = 0.02 + roughness * 0.5;
    const float edge = 0.08; // as high as roofs seem
    float up = direction.y;
    vec3 above = mix(horizonColor.rgb * mix(1.8, 0.9, _Weather.y), skyColor.rgb * 0.8, smoothstep(0.0, 0.34 + blur, up - edge));
    vec3 town = mix(ambientBelow.rgb, horizonColor.rgb, 0.25) * 0.25;
    vec3 ground = ambientBelow.rgb * 0.7 + sunColor.rgb * (0.05 * sunDirection.y * sunDirection.w);
    vec3 below = mix(ground, town, smoothstep(-0.30 - blur, -0.02, up));
    return mix(below, above, smoothstep(-blur, blur, up - edge)) * ambientAbove.w;
}

// What a coat mirrors when looked at straight. Panes have two faces, and would hardly show it before a lit room.
#if defined(TRANSPARENT) && defined(REFLECTION_PROBE)
const float CoatMirrors = 0.2;
#else
const float CoatMirrors = 0.12;
#endif

#ifdef REFLECTION_PROBE
uniform samplerCube _Probe;
uniform vec4 _ProbePlace; // w: intensity
uniform vec4 _ProbeRoom;  // half its size; w: 0 when there are no walls around

// What is mirrored at a place. In a room the probe's picture is pinned to the walls, and serves nothing outside.
vec3 Mirrored(vec3 position, vec3 direction, float roughness)
{
    float pixels = 256.0 * 0.5 * length(fwidth(direction));
    float softness = max(6.0 * roughness, log2(max(pixels, 1.0)));
    if (_ProbeRoom.w > 0.0) {
        vec3 from = position - (_ProbePlace.xyz - cameraPosition.xyz);
        if (any(greaterThan(abs(from), _ProbeRoom.xyz + 0.1)))
            return Reflection(direction, roughness);
        vec3 walls = (_ProbeRoom.xyz - from * sign(direction)) / max(abs(direction), 0.0001);
        direction = from + direction * max(min(min(walls.x, walls.y), walls.z), 0.01);
    }
    vec3 around = textureLod(_Probe, direction * vec3(1.0, -1.0, 1.0), softness).rgb * _ProbePlace.w;
#ifdef IS_WATER // out at sea there are none of the houses that stand around the eye
    around = mix(around, Reflection(direction, roughness), smoothstep(20.0, 60.0, length(position)));
#endif
    return around;
}
#else
#define Mirrored(position, direction, roughness) Reflection(direction, roughness)
#endif

vec3 Light(Surface surface, vec3 position, vec3 normal)
{
    vec3 toSun = sunDirection.xyz;
    float facing = dot(normal, toSun);
#ifdef NO_SHADOWS
    float sun = max(facing, 0.0);
#else
    float sun = facing > 0.0 ? facing * Sunlit(position, normal) : 0.0;
#endif
    vec3 diffuse = sunColor.rgb * (sun / PI) +
                   mix(ambientBelow.rgb, ambientAbove.rgb, 0.5 + 0.5 * normal.y) * surface.openness;

#ifdef LAMPS
    for (int i = 0; i < int(fogStart.y); ++i)
        diffuse += LampLight(lampPosition[i], lampColor[i], lampDirection[i], position, normal);
    diffuse += BeamLight(position, normal);
#endif
#ifdef PLOVAN_NIGHT_LIGHT
    vec2 patchAt = abs((position.xz + cameraPosition.xz - _NightLightRect2.xy) * _NightLightRect2.zw - 0.5);
    bool isInPatch = _NightLightRect2.z > 0.0 && max(patchAt.x, patchAt.y) < 0.5; // drawn finer there
    vec3 lamps = isInPatch ? BakedLight(_NightLightTex2, _NightLightRect2, _NightLightHeight2, position, normal)
                           : BakedLight(_NightLightTex, _NightLightRect, _NightLightHeight, position, normal);
    diffuse += lamps;
#endif

    // Metal scatters light too unless it is polished, and flakes below a clear coat do: what they mirror is dark.
    float scattered = max(surface.roughness, 0.3 * min(surface.coat, 1.0));
    vec3 color = surface.albedo * mix(1.0, scattered, surface.metal) * diffuse;
    if (surface.coat + surface.metal > 0.0) {
        vec3 toCamera = -normalize(position);
        float grazing = 1.0 - max(dot(normal, toCamera), 0.0);
        float fresnel = grazing * grazing * grazing * grazing * grazing;
        vec3 mirrored = reflect(-toCamera, normal);
#ifdef WET
        mirrored.y += 0.16 * _Weather.x * smoothstep(0.9, 0.98, normal.y); // rough ground draws the sky down to the horizon
        mirrored = normalize(mirrored);
#endif

        // Clear coat mirrors more at grazing angles, and less the duller it is; metal in its own colour.
        float roughness = surface.roughness * (surface.coat > 0.0 ? surface.roughness : 1.0);
        float coat = surface.coat * (1.0 - roughness);
        vec3 shine = surface.albedo * surface.metal + coat * mix(CoatMirrors, 0.6, fresnel);
        color += shine * Mirrored(position, mirrored, roughness) * surface.openness;

#if defined(PLOVAN_NIGHT_LIGHT) && !defined(TRANSPARENT)
        color += coat * lamps * 0.5 * smoothstep(0.80, 0.98, mirrored.y); // somewhere above
#ifdef WET
        if (normal.y > 0.9)
            color += coat * (0.25 + 0.75 * fresnel) * LampsInWater(position, mirrored);
#endif
#endif

#ifdef WET
        // Dark before one's feet, silver where it meets the sky: a wet road mirrors the pale strip below the clouds.
        float calm = smoothstep(0.65, 0.95, surface.coat);
        float strip = smoothstep(mix(0.74, 0.66, calm), 0.98, grazing) * step(0.9, normal.y) * _Weather.y;
        color += horizonColor.rgb * (0.27 * min(1.6 * surface.coat, 1.0) * strip * surface.openness);
#endif

        float sharp = exp2(10.0 - 7.0 * roughness);
        vec3 besideSun = mirrored - toSun;
        float dimmed = 1.0;
#ifdef WET
        float isStreet = _Weather.x * smoothstep(0.9, 0.98, normal.y);
        besideSun.y *= 1.0 - 0.8 * isStreet; // a streak towards the eyes, as lamps draw it
        dimmed = (1.0 - 0.8 * isStreet) * (1.0 - 0.9 * _Weather.y); // rain clouds hide the disc
#endif
        float sunMirrored = pow(max(1.0 - 0.5 * dot(besideSun, besideSun), 0.0), sharp) * sharp * (0.0009 + 0.004 * coat) * dimmed;
        color += sunMirrored * mix(surface.albedo, vec3(1.0), min(coat, 1.0)) * sunColor.rgb * sun;
    }
    return color;
}

vec3 Fogged(vec3 light, vec3 position)
{
    return mix(light, FogColor(position), Fog(position));
}

#endif
