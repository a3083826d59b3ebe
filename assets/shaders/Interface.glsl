// All of the interface: sprites of the atlas, letters, and pictures of their own.
#pragma data _Sprites white
#pragma data _Glyphs white
#pragma data _Picture white
#pragma blend alpha
#pragma cull none
#pragma depth off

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

in vec2 uv;
in vec4 tint;
in vec4 ink;

out vec4 color;

// One pixel of the screen wide, whatever the letter's size is.
float Letter()
{
    float distance = texture(_Glyphs, uv).r - 0.5 + ink.w * 0.5;
    float pixel = fwidth(distance);
    return clamp(distance / max(pixel, 0.0001) + 0.5, 0.0, 1.0);
}

void main()
{
    float letter = Letter();
    vec4 sprite = texture(_Sprites, uv);
    vec4 picture = texture(_Picture, uv);
    // Without a sprite, an element is a plain area.
    if (uv.x < 0.0)
        sprite = vec4(1.0);
    color = tint * (ink.z < 0.5 ? sprite : ink.z < 1.5 ? vec4(1.0, 1.0, 1.0, letter) : picture);
    if (ink.x >= 0.0)
        color.a *= texture(_Sprites, ink.xy).a;
}

#endif
