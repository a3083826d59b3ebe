// What the lens makes of a bright light: a glow around it, and ghosts on the line through the picture's middle.
#pragma color _Color 1 1 1 1
#pragma vector _Place 0 0 0 1 // of the light, in the world
#pragma float _Brightness 1
#pragma blend add
#pragma cull none
#pragma depth off

uniform sampler2D _CameraDepthTexture;

#ifdef VERTEX

out vec2 at;
out vec3 light;
out float ring; // 0: soft from the middle, 1: a disc that is brightest at its rim

// How far along the line (1: at the light, 0: the middle), size as a part of the picture's height, strength, ring.
const vec4 parts[5] = vec4[5](vec4(1.0, 0.55, 0.30, 0.0), vec4(0.45, 0.05, 0.035, 1.0), vec4(-0.25, 0.09, 0.02, 1.0),
                              vec4(-0.6, 0.035, 0.04, 1.0), vec4(-1.1, 0.16, 0.015, 1.0));
const vec2 corners[6] = vec2[6](vec2(-1.0), vec2(-1.0, 1.0), vec2(1.0), vec2(-1.0), vec2(1.0), vec2(1.0, -1.0));

float Uncovered(vec3 center, vec2 unit)
{
    float seen = 0.0;
    for (int i = 0; i < 16; ++i) {
        float turn = float(i) * 2.4;
        vec2 spot = center.xy + unit * (0.03 * sqrt(float(i) / 16.0)) * vec2(cos(turn), sin(turn));
        seen += step(center.z * 0.5 + 0.5, textureLod(_CameraDepthTexture, spot * 0.5 + 0.5, 0.0).r) / 16.0;
    }
    return seen;
}

void main()
{
    PassValues();
    vec4 clip = toClip * vec4(_Place.xyz - cameraPosition.xyz, 1.0);
    vec3 center = clip.xyz / clip.w;
    vec2 unit = vec2(length(rayUp.xyz) / length(rayRight.xyz), 1.0);
    vec4 part = parts[gl_VertexID / 6];
    at = corners[gl_VertexID % 6];
    ring = part.w;
    vec3 tint = part.w > 0.0 ? mix(vec3(0.5, 0.8, 1.0), vec3(1.0, 0.6, 0.4), part.x * 0.5 + 0.5) : vec3(1.0);
    light = _Color.rgb * tint * (part.z * _Brightness * Uncovered(center, unit));
    gl_Position = vec4(center.xy * part.x + at * unit * part.y, 0.0, 1.0);
}

#else

in vec2 at;
in vec3 light;
in float ring;

out vec4 color;

void main()
{
    float far = length(at);
    float soft = max(1.0 - far, 0.0);
    float disc = (0.4 + 0.6 * far * far) * smoothstep(1.0, 0.92, far);
    color = vec4(light * mix(soft * soft * soft, disc, ring), 1.0);
}

#endif
