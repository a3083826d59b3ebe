// Smooths stairs along edges: looks for the edge's direction in brightness and blurs along it.
uniform sampler2D _Source; // as sRGB numbers
uniform vec4 _ComposeOutput; // y: written as sRGB
uniform vec4 _SourceSize;    // z, w: of one pixel

#include "WholePicture.glsl"

#ifdef FRAGMENT

vec3 At(vec2 place) { return textureLod(_Source, place, 0.0).rgb; }
float Luma(vec3 light) { return dot(light, vec3(0.299, 0.587, 0.114)); }

void main()
{
    vec2 pixel = _SourceSize.zw;
    vec3 here = At(uv);
    float nw = Luma(At(uv + pixel * vec2(-1.0, 1.0))), ne = Luma(At(uv + pixel * vec2(1.0, 1.0)));
    float sw = Luma(At(uv + pixel * vec2(-1.0, -1.0))), se = Luma(At(uv + pixel * vec2(1.0, -1.0)));
    float middle = Luma(here);
    float low = min(middle, min(min(nw, ne), min(sw, se))), high = max(middle, max(max(nw, ne), max(sw, se)));

    if (high - low > max(0.05, high * 0.12)) {
        vec2 along = vec2(sw + se - nw - ne, nw + sw - ne - se);
        float least = max((nw + ne + sw + se) * 0.03125, 0.0078125);
        along = clamp(along / (min(abs(along.x), abs(along.y)) + least), -8.0, 8.0) * pixel;
        vec3 close = 0.5 * (At(uv - along / 6.0) + At(uv + along / 6.0));
        vec3 wide = 0.5 * close + 0.25 * (At(uv - along * 0.5) + At(uv + along * 0.5));
        float luma = Luma(wide);
        here = luma < low || luma > high ? close : wide;
    }
    if (_ComposeOutput.y == 0.0)
        here = mix(pow((here + 0.055) / 1.055, vec3(2.4)), here / 12.92, step(here, vec3(0.04045)));
    color = vec4(here, 1.0);
}

#endif
