// What the steps after drawing share: each covers the whole picture.
#pragma depth off
#pragma cull none

#ifdef VERTEX

out vec2 uv;

void main()
{
    gl_Position = vec4(ScreenCorner(), 0.0, 1.0);
    uv = gl_Position.xy * 0.5 + 0.5;
}

#else

in vec2 uv;

out vec4 color;

#endif
