uniform float _TestRed;
uniform vec4 _TestRest;

#ifdef VERTEX
void main() { gl_Position = toClip * vec4(Place(), 1.0); }
#else
out vec4 color;
void main() { color = vec4(_TestRed, _TestRest.yz, 0.0); }
#endif
