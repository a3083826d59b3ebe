// The sky: horizon, haze and height in one sweep, a glow around the sun, and at night the moon and stars.
#pragma color _HorizonColor 0.875 0.925 0.91 1
#pragma color _HazeColor 0.576 0.769 0.886 1
#pragma color _SkyColor 0.255 0.537 0.796 1
#pragma color _SunColor 1 0.937 0.812 1
#pragma float _Stars 0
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

// Space is cut into cubes, and a few of those that the sky passes hold a star.
float Star(vec3 direction)
{
    vec3 place = direction * 130.0;
    vec3 cube = floor(place);
    vec3 chance = fract(sin(cube.x * vec3(12.99, 39.35, 73.16) + cube.y * vec3(78.23, 11.14, 52.24) +
                            cube.z * vec3(37.72, 83.16, 9.15)) * 43758.55);
    float away = length(fract(place) - 0.3 - 0.4 * chance);
    return step(0.985, chance.x) * smoothstep(0.28, 0.0, away) * (0.3 + chance.y);
}

void main()
{
    vec3 direction = normalize(ray);
    float up = direction.y;
    vec3 sky = mix(_HorizonColor.rgb, _HazeColor.rgb, smoothstep(0.01, 0.18, up));
    sky = mix(sky, _SkyColor.rgb, smoothstep(0.10, 0.56, up));
    float overcast = 1.0 - _SunColor.a;
    if (overcast > 0.0) { // heavy clouds that drift, closer together towards the horizon
        vec2 at = direction.xz / (abs(up) + 0.12) * 1.3 + cameraPosition.w * vec2(0.010, 0.004);
        vec2 bent = at + 0.9 * vec2(sin(at.y * 1.7), sin(at.x * 1.3 + 1.0));
        float heap = sin(bent.x * 1.9) * sin(bent.y * 2.3) + 0.5 * sin(bent.x * 4.1 + bent.y * 1.7) * sin(bent.y * 5.3 - bent.x);
        sky *= 1.0 + 0.16 * overcast * heap * smoothstep(0.02, 0.22, up);
    }
    float nearSun = max(dot(direction, sunSeen.xyz), 0.0);
    sky += _SunColor.rgb * (0.10 * pow(nearSun, 24.0) + 0.05 * pow(nearSun, 4.0)) * sunDirection.w;
    if (_Stars > 0.0) {
        float moon = smoothstep(0.99970, 0.99976, nearSun);
        float seas = 0.88 + 0.12 * sin(direction.x * 260.0) * sin(direction.y * 310.0 + 1.0);
        sky += _Stars * (Star(direction) * smoothstep(0.03, 0.35, up) * (1.0 - moon) + moon * seas * vec3(1.0, 0.96, 0.86));
    }
    color = Stored(sky);
}

#endif
