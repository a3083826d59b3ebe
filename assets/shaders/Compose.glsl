// The last step of a picture: bloom, exposure, saturation by hue, tone curve and vignette.
#pragma depth off
#pragma cull none

uniform sampler2D _Source;
uniform sampler2D _Bloom0;
uniform sampler2D _Bloom1;
uniform sampler2D _Bloom2;
uniform sampler2D _LensDirt;
uniform sampler2D _HueVsSat;
uniform vec4 _ComposeLight;  // exposure, bloom, tone curve on or off, vignette
uniform vec4 _ComposeOutput; // x: turned upside down, y: written as sRGB, z: saturation by hue, w: lens dirt

#ifdef VERTEX

out vec2 uv;

void main()
{
    gl_Position = vec4(ScreenCorner(), 0.0, 1.0);
    uv = gl_Position.xy * 0.5 + 0.5;
    gl_Position.y *= _ComposeOutput.x;
}

#else

in vec2 uv;

out vec4 color;

// Keeps the palette's colours as they are and only rolls off the highlights, which pale a little.
vec3 Tone(vec3 light)
{
    const float start = 0.76;
    const float room = 1.0 - start;
    float peak = max(light.r, max(light.g, light.b));
    float rolled = peak > start ? 1.0 - room * room / (peak + room - start) : peak;
    float grey = 1.0 - 1.0 / (0.15 * (peak - rolled) + 1.0);
    return mix(light * (rolled / max(peak, 0.000001)), vec3(rolled), grey);
}

float Hue(vec3 light)
{
    float top = max(light.r, max(light.g, light.b)), span = top - min(light.r, min(light.g, light.b));
    if (span < 0.0001)
        return 0.0;
    vec3 far = (top - light) / span;
    return fract((light.r == top ? far.b - far.g : light.g == top ? 2.0 + far.r - far.b : 4.0 + far.g - far.r) / 6.0);
}

vec3 ToSrgb(vec3 light)
{
    return mix(1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, light * 12.92, step(light, vec3(0.0031308)));
}

void main()
{
    vec3 light = textureLod(_Source, uv, 0.0).rgb;
    if (_ComposeLight.y > 0.0) {
        vec3 glow = textureLod(_Bloom0, uv, 0.0).rgb + textureLod(_Bloom1, uv, 0.0).rgb + textureLod(_Bloom2, uv, 0.0).rgb;
        light += _ComposeLight.y * glow * (1.0 + _ComposeOutput.w * textureLod(_LensDirt, uv, 0.0).rgb);
    }
    light *= _ComposeLight.x;
    if (_ComposeOutput.z > 0.0) {
        float saturation = 2.0 * textureLod(_HueVsSat, vec2(Hue(light), 0.5), 0.0).r;
        light = max(mix(vec3(dot(light, vec3(0.2126, 0.7152, 0.0722))), light, saturation), 0.0);
    }
    if (_ComposeLight.z > 0.0)
        light = Tone(light);
    else
        light /= max(max(light.r, max(light.g, light.b)), 1.0);
    if (_ComposeLight.w > 0.0) {
        vec2 corner = (uv - 0.5) * 2.0;
        light *= 1.0 - _ComposeLight.w * smoothstep(0.4, 2.0, dot(corner, corner));
    }
    light = clamp(light, 0.0, 1.0);
    color = vec4(_ComposeOutput.y > 0.0 ? ToSrgb(light) : light, 1.0);
}

#endif
