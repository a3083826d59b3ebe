// What a reflection keeps of the light that it saw. A glint of the sun would come back from every edge that mirrors it.
uniform sampler2D _Source;

#include "WholePicture.glsl"

#ifdef FRAGMENT

void main()
{
    const float brightest = 4.0; // a white wall in the sun has about 3
    color = min(textureLod(_Source, uv, 0.0), brightest);
}

#endif
