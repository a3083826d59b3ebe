// The interface on the screen.
#pragma cull none
#pragma depth off
#include "Ink.glsl"

uniform vec4 _ScreenSize; // 2 / pixels across and upright; z: turned upside down

#ifdef VERTEX

// The position in pixels from the lower left corner; the normal holds the place in the mask's shape, the kind
// of ink and the growth of a letter.
out vec2 uv;
out vec4 tint;
out vec4 ink;

void main()
{
    gl_Position = vec4(vertexPosition.xy * _ScreenSize.xy - 1.0, 0.0, 1.0);
    gl_Position.y *= _ScreenSize.z;
    uv = vertexUv;
    tint = vertexColor;
    ink = vertexNormal;
}

#else

out vec4 color;

void main()
{
    color = Ink();
}

#endif
