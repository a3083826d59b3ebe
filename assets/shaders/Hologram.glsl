// Furniture that is still looking for its place: a picture of light, brighter at its edges.
#pragma color _EmissionColor 0 1 0 1
#pragma blend alpha
#include "Light.glsl"

#ifdef VERTEX

out vec3 position;
out vec3 normal;

void main()
{
    PassValues();
    position = Place();
    normal = WorldNormal();
    gl_Position = toClip * vec4(position, 1.0);
}

#else

in vec3 position;
in vec3 normal;

out vec4 color;

void main()
{
    float facing = abs(dot(normalize(normal), normalize(position)));
    float light = 0.62 + 0.3 * normalize(normal).y;
    vec3 tint = vec3(0.30, 0.24, 0.33) + 0.55 * _EmissionColor.rgb; // pure green and red would blind him
    vec3 shine = mix(tint * light, vec3(1.0), 0.7 * pow(1.0 - facing, 3.0));
    color = vec4(shine, 0.86);
}

#endif
