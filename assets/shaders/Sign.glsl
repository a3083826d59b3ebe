// The interface in the world: painted signs, on which the light falls as on anything else.
#pragma depth keep
#pragma cull none
#include "Ink.glsl"
#include "Light.glsl"

#ifdef VERTEX

out vec3 position;
out vec2 uv;
out vec4 tint;
out vec4 ink;

void main()
{
    position = vertexPosition - cameraPosition.xyz;
    gl_Position = toClip * vec4(position, 1.0);
    uv = vertexUv;
    tint = vertexColor;
    ink = vertexNormal;
}

#else

in vec3 position;

out vec4 color;

void main()
{
    vec4 paint = Ink();
    vec3 normal = normalize(cross(dFdx(position), dFdy(position)));
    normal = faceforward(normal, position, normal);
    Surface here = Surface(pow(paint.rgb, vec3(2.2)), 0.8, 0.0, 0.0, 1.0);
    color = vec4(Fogged(Light(here, position, normal), position) * sunColor.w, paint.a);
}

#endif
