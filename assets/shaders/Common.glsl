// In front of every shader: what the renderer tells all of them, and where a corner stands.
//
// Shaders measure places from the camera, along the world's axes: a few hundred metres from the world's origin,
// its own numbers would be too coarse for a pixel.
#pragma keyword SKINNED
#pragma keyword BACKDROP

// The same as FrameBlock in the renderer's FrameBlock.h.
layout(std140) uniform Frame
{
    mat4 toClip;         // this and the others from places as the shaders have them
    mat4 toShadow[2];
    vec4 cameraPosition; // in the world; w: seconds of game time
    vec4 sunDirection;   // towards the sun; w: strength of its shadows
    vec4 sunSeen;        // where it stands in the sky, when its light comes from a little higher
    vec4 sunColor;       // w: exposure
    vec4 ambientAbove;   // w: strength of reflections
    vec4 ambientBelow;
    vec4 horizonColor;   // of the sky, in reflections
    vec4 skyColor;       // w: where the view ends, if lower quality ends it
    vec4 fogColor;       // w: density
    vec4 fogAway;        // of what is high or far; w: how narrow the glow around the sun is
    vec4 fogSun;         // the sun's light in it; w: on the sun's whole side
    vec4 fogStart;       // x: distance at which fog begins, y: number of lamps, z: the picture ends at white, w: of the sky
    vec4 fogShape;       // x: falloff, y: height of its base, z: most that it hides, w: glow towards the sun
    vec4 rayRight;       // a pixel looks along rayForward + x * rayRight + y * rayUp, x and y from -1 to 1
    vec4 rayUp;
    vec4 rayForward;
    vec4 lampPosition[4]; // from the camera; w: range
    vec4 lampColor[4];    // w: cosine of the outer angle
    vec4 lampDirection[4]; // w: 1 / (cosine of the inner angle - that of the outer)
};

#define PI 3.14159265

#ifdef FRAGMENT
// What an opaque surface writes. Light beyond white doesn't fit a picture of 8 bits a channel: it pales as the
// tone curve would have it, and alpha remembers for the bloom how bright it was.
vec4 Stored(vec3 light)
{
    light *= sunColor.w;
    float peak = max(light.r, max(light.g, light.b));
    if (fogStart.z == 0.0 || peak <= 1.0)
        return vec4(light, 0.0);
    float colored = 1.0 / (0.15 * (peak - 1.0) + 1.0);
    return vec4(mix(vec3(1.0), light / peak, colored), (peak - 1.0) / 12.0);
}

// What the air hides of a thing, from 0 to 1: it lies on the ground and thins out above.
float Fog(vec3 position)
{
    float far = length(position) + 0.001;
    float climb = fogShape.x * position.y;
    float thin = abs(climb) < 0.01 ? 1.0 : (1.0 - exp(-climb)) / climb; // mean along the way
    float atEyes = exp(-fogShape.x * max(cameraPosition.y - fogShape.y, 0.0));
    float hidden = fogShape.z * (1.0 - exp(-fogColor.w * atEyes * thin * max(far - fogStart.x, 0.0)));
#ifndef BACKDROP
    hidden = max(hidden, smoothstep(0.62, 0.97, far / skyColor.w)); // nothing comes into view all at once
#endif
    return hidden;
}

vec3 FogColor(vec3 position)
{
    vec3 way = normalize(position);
    float sunward = max(dot(way, sunSeen.xyz), 0.0);
    float glow = fogShape.w * pow(sunward, fogAway.w) + fogSun.w * sunward;
    float away = max(smoothstep(-0.05, 0.45, way.y), smoothstep(0.6, 1.0, length(position) / fogStart.w));
    return mix(fogColor.rgb, fogAway.rgb, away) + fogSun.rgb * (0.15 * glow);
}

vec3 Restored(vec4 stored)
{
    float peak = 1.0 + 12.0 * stored.a;
    float colored = 1.0 / (0.15 * (peak - 1.0) + 1.0);
    return max(stored.rgb - 1.0 + colored, 0.0) / colored * peak;
}
#endif

#ifdef VERTEX

layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec4 vertexNormal;
layout(location = 2) in vec4 vertexTangent;
layout(location = 3) in vec2 vertexUv;
layout(location = 4) in vec4 vertexColor; // r: openness, g: shines only at night, b: sways in the wind, a: see Town
layout(location = 5) in uvec4 vertexBones; // each a joint and, from bit 8, its weight
layout(location = 6) in vec4 instanceX; // rows of the matrix from the mesh; with SKINNED the first bone in x
layout(location = 7) in vec4 instanceY;
layout(location = 8) in vec4 instanceZ;

#ifdef SKINNED
uniform sampler2D _Bones;

void AddBone(uint bone, inout vec4 x, inout vec4 y, inout vec4 z)
{
    int at = int(instanceX.x) + int(bone & 255u);
    ivec2 texel = ivec2(at % 256 * 3, at / 256);
    float weight = float(bone >> 8) / 255.0;
    x += texelFetch(_Bones, texel, 0) * weight;
    y += texelFetch(_Bones, texel + ivec2(1, 0), 0) * weight;
    z += texelFetch(_Bones, texel + ivec2(2, 0), 0) * weight;
}
#endif

void FindRows(out vec4 x, out vec4 y, out vec4 z)
{
#ifdef SKINNED
    x = y = z = vec4(0.0);
    AddBone(vertexBones.x, x, y, z);
    AddBone(vertexBones.y, x, y, z);
    AddBone(vertexBones.z, x, y, z);
    AddBone(vertexBones.w, x, y, z);
#else
    x = instanceX;
    y = instanceY;
    z = instanceZ;
#endif
}

// Three corners without a mesh: a triangle that covers the whole picture.
vec2 ScreenCorner() { return vec2(gl_VertexID == 2 ? 3.0 : -1.0, gl_VertexID == 1 ? 3.0 : -1.0); }

vec3 Sway(vec3 place)
{
    vec3 position = place + cameraPosition.xyz;
    float seconds = cameraPosition.w;
    float gust = 0.6 + 0.4 * sin(seconds * 0.35 + position.x * 0.04);
    vec2 swing = vec2(sin(seconds * 1.7 + position.x * 0.9 + position.z * 0.4),
                      sin(seconds * 1.3 + position.z * 0.8 + position.y * 0.5));
    return place + vec3(swing.x, 0.0, swing.y) * (0.12 * gust * vertexColor.b);
}

vec3 Place()
{
    vec4 x, y, z, corner = vec4(vertexPosition, 1.0);
    FindRows(x, y, z);
    return Sway(vec3(dot(x, corner), dot(y, corner), dot(z, corner)));
}

// For `centroid out`: some drivers find the place at the centroid with the depth at the pixel's middle. A 1 takes
// the same error, so that dividing by it takes it out; the normal's w is 0, which compilers can't know.
vec4 WithOne(vec3 place) { return vec4(place, 1.0 + vertexNormal.w); }

vec3 WorldDirection(vec3 direction)
{
    vec4 x, y, z;
    FindRows(x, y, z);
    return normalize(vec3(dot(x.xyz, direction), dot(y.xyz, direction), dot(z.xyz, direction)));
}

vec3 WorldNormal()
{
    vec4 x, y, z;
    FindRows(x, y, z);
    return normalize(vec3(dot(cross(y.xyz, z.xyz), vertexNormal.xyz), dot(cross(z.xyz, x.xyz), vertexNormal.xyz),
                          dot(cross(x.xyz, y.xyz), vertexNormal.xyz)));
}

#endif
