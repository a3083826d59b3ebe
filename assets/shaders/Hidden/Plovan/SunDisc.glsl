// The sun's disc, as far away as the sky. Thick clouds take it away: alpha says what they leave.
#pragma blend alpha
#pragma cull none
#pragma depth keep

uniform vec4 _SunDiscDirection; // towards the sun
uniform vec4 _SunDiscColor;
uniform float _SunDiscSize;

#ifdef VERTEX

out vec2 at;

void main()
{
    at = vec2(gl_VertexID == 1 || gl_VertexID == 2 || gl_VertexID == 4,
              gl_VertexID == 2 || gl_VertexID == 4 || gl_VertexID == 5) * 2.0 - 1.0;
    vec3 sun = _SunDiscDirection.xyz;
    vec3 right = normalize(cross(vec3(0.0, 1.0, 0.001), sun));
    vec3 up = cross(sun, right);
    gl_Position = toClip * vec4((sun + (at.x * right + at.y * up) * _SunDiscSize) * 1000.0, 1.0);
    gl_Position.z = gl_Position.w;
}

#else

in vec2 at;

out vec4 color;

void main()
{
    float far = length(at);
    float disc = smoothstep(0.55, 0.48, far);
    float halo = 0.25 * pow(max(1.0 - far, 0.0), 2.0);
    float peak = max(_SunDiscColor.r, max(_SunDiscColor.g, _SunDiscColor.b));
    vec3 light = _SunDiscColor.rgb * (min(peak, 4.0) / max(peak, 0.0001));
    color = vec4(Stored(light).rgb, (disc + halo * (1.0 - disc)) * min(_SunDiscColor.a / 1000.0, 1.0));
}

#endif
