// A line around things that are to be noticed. Pass 0 covers a thing in its channel of the mask, where nothing
// hides it; pass 1 draws around what is covered there.
#pragma depth keep
#pragma cull none
#pragma pass 1
#pragma blend alpha
#pragma cull none
#pragma depth off

uniform vec4 _OutlineChannel;

#if PASS == 0
#ifdef VERTEX
void main()
{
    gl_Position = toClip * vec4(Place(), 1.0);
    gl_Position.z -= 0.0002; // in front of itself
}
#else
out vec4 color;

void main() { color = _OutlineChannel; }
#endif

#else
uniform sampler2D _OutlineMask;
uniform vec4 _OutlineMaskSize; // in pixels; z, w: of one pixel
uniform vec4 _OutlineColor;
uniform float _OutlineWidth; // pixels
uniform vec4 _OutlineRect;   // of the picture: left, bottom, right, top

#ifdef VERTEX
out vec2 uv;

void main()
{
    vec2 corner = vec2(gl_VertexID == 1 || gl_VertexID == 2 || gl_VertexID == 4,
                       gl_VertexID == 2 || gl_VertexID == 4 || gl_VertexID == 5);
    uv = mix(_OutlineRect.xy, _OutlineRect.zw, corner);
    gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
#else
in vec2 uv;

out vec4 color;

float Covered(vec2 pixels) { return dot(textureLod(_OutlineMask, uv + pixels * _OutlineMaskSize.zw, 0.0), _OutlineChannel); }

// The largest cover on rings around the pixel. The line is paler on its outer side, so that it shows on things
// of its own colour too.
void main()
{
    const int Ways = 16;
    float inner = 0.0, outer = 0.0;
    for (int i = 0; i < Ways; ++i) {
        float turn = (float(i) + 0.5) * 2.0 * PI / float(Ways);
        vec2 way = vec2(cos(turn), sin(turn));
        inner = max(inner, Covered(way * _OutlineWidth * 0.5));
        outer = max(outer, Covered(way * (_OutlineWidth - 0.25)));
    }
    float inside = 0.25 * (Covered(vec2(0.5)) + Covered(vec2(-0.5)) + Covered(vec2(0.5, -0.5)) + Covered(vec2(-0.5, 0.5)));
    vec3 line = mix(_OutlineColor.rgb, vec3(1.0), 0.5 * (1.0 - inner));
    color = vec4(line, _OutlineColor.a * max(inner, outer) * (1.0 - inside));
}
#endif
#endif
