// Pass 0 keeps what is brighter than the threshold, shrunk to a small picture; pass 1 blurs one way.
uniform sampler2D _Source;
uniform vec4 _BloomStep; // pass 0: size of the source's pixels, taps across, threshold; pass 1: one step

#include "WholePicture.glsl"

#ifdef FRAGMENT

#if PASS == 0
void main()
{
    int taps = int(_BloomStep.z);
    vec2 first = uv - _BloomStep.xy * (_BloomStep.z - 1.0);
    vec3 sum = vec3(0.0);
    for (int y = 0; y < taps; ++y)
        for (int x = 0; x < taps; ++x) {
            vec3 light = Restored(textureLod(_Source, first + _BloomStep.xy * 2.0 * vec2(x, y), 0.0));
            sum += clamp(light - _BloomStep.w, 0.0, 12.0);
        }
    color = vec4(sum / float(taps * taps), 0.0);
}
#else
void main()
{
    color = textureLod(_Source, uv, 0.0) * 0.2270;
    color += (textureLod(_Source, uv + _BloomStep.xy * 1.3846, 0.0) +
              textureLod(_Source, uv - _BloomStep.xy * 1.3846, 0.0)) * 0.3162;
    color += (textureLod(_Source, uv + _BloomStep.xy * 3.2308, 0.0) +
              textureLod(_Source, uv - _BloomStep.xy * 3.2308, 0.0)) * 0.0703;
}
#endif

#endif
