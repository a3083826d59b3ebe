// The arrow that guides the player: its corners' own colours, seen through whatever stands in the way.
#pragma color _Tint 1 1 1 1
#pragma blend alpha
#pragma depth off

#ifdef VERTEX

out vec4 tint;

void main()
{
    PassValues();
    vec4 x, y, z, corner = vec4(vertexPosition, 1.0);
    FindRows(x, y, z);
    tint = vertexColor;
    gl_Position = toClip * vec4(dot(x, corner), dot(y, corner), dot(z, corner), 1.0);
}

#else

in vec4 tint;

out vec4 color;

void main() { color = tint * _Tint; }

#endif
