// The colour of an interface element: a sprite of the atlas, a letter, or a picture of its own, cut to the shape
// of its mask.
#pragma data _Sprites white
#pragma data _Glyphs white
#pragma data _Picture white
#pragma blend alpha

#ifdef FRAGMENT

in vec2 uv;
in vec4 tint;
in vec4 ink;

// One pixel of the screen wide, whatever the letter's size is. The sheet of letters grows downwards while its
// places stay the same, counted in its width.
float Letter()
{
    vec2 sheet = vec2(textureSize(_Glyphs, 0));
    float distance = texture(_Glyphs, uv * vec2(1.0, sheet.x / sheet.y)).r - 0.5 + ink.w * 0.5;
    float pixel = fwidth(distance);
    return clamp(distance / max(pixel, 0.0001) + 0.5, 0.0, 1.0);
}

vec4 Ink()
{
    float letter = Letter();
    vec4 sprite = texture(_Sprites, uv);
    vec4 picture = texture(_Picture, uv);
    // Without a sprite, an element is a plain area.
    if (uv.x < -0.5) // rounding takes the edge of a sprite a little below 0
        sprite = vec4(1.0);
    // Sprite, letter, picture, and the shapes of sprite and picture for what lies below them.
    vec4 color = tint;
    if (ink.z < 0.5)
        color *= sprite;
    else if (ink.z < 1.5)
        color.a *= letter;
    else if (ink.z < 2.5)
        color *= picture;
    else
        color.a *= ink.z < 3.5 ? sprite.a : picture.a;
    if (ink.x >= 0.0)
        color.a *= texture(_Sprites, ink.xy).a;
    return color;
}

#endif
