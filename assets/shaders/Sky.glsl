// The sky: horizon, haze and height in one sweep, a glow around the sun, and clouds.
#pragma color _HorizonColor 0.875 0.925 0.91 1
#pragma color _HazeColor 0.576 0.769 0.886 1
#pragma color _SkyColor 0.255 0.537 0.796 1
#pragma color _SunColor 1 0.937 0.812 1
#pragma depth keep

#ifdef VERTEX

out vec3 ray;

void main()
{
    PassValues();
    vec2 corner = ScreenCorner();
    ray = rayForward.xyz + corner.x * rayRight.xyz + corner.y * rayUp.xyz;
    gl_Position = vec4(corner, 1.0, 1.0);
}

#else

in vec3 ray;

out vec4 color;

void main()
{
    vec3 direction = normalize(ray);
    float up = direction.y;
    vec3 sky = mix(_HorizonColor.rgb, _HazeColor.rgb, smoothstep(0.01, 0.18, up));
    sky = mix(sky, _SkyColor.rgb, smoothstep(0.10, 0.56, up));
    float nearSun = max(dot(direction, sunDirection.xyz), 0.0);
    sky += _SunColor.rgb * (0.10 * pow(nearSun, 24.0) + 0.05 * pow(nearSun, 4.0)) * sunDirection.w;
    color = Stored(sky);
}

#endif
