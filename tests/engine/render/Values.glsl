// More values than travel with an instance, and global ones.
#pragma vector _Value0 0 0 0 0
#pragma vector _Value1 0 0 0 0
#pragma vector _Value2 0 0 0 0
#pragma vector _Value3 0 0 0 0
#pragma vector _Value4 0 0 0 0
#pragma vector _Value5 0 0 0 0
#pragma vector _Value6 0 0 0 0
#pragma vector _Value7 0 0 0 0
#pragma float _Value8 0

uniform float _TestRed;
uniform vec4 _TestRest;

#ifdef VERTEX
void main()
{
    PassValues();
    gl_Position = toClip * vec4(Place(), 1.0);
}
#else
out vec4 color;
void main() { color = vec4(_TestRed, _TestRest.y + _Value7.y, _Value8, 0.0); }
#endif
