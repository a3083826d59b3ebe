// What flat squares in the world share: particles, lines, patches on the ground.
#ifdef VERTEX

out vec3 position;
out vec2 uv;

void main()
{
    PassValues();
    position = Place();
    uv = vertexUv;
    gl_Position = toClip * vec4(position, 1.0);
    gl_Position.z -= 0.0002; // in front of the ground that it lies on
}

#else

in vec3 position;
in vec2 uv;

out vec4 color;

// 1 in the middle and 0 at the edges, counting only some directions: both make a round spot, one a line.
float Soft(vec2 directions) { return max(1.0 - length((uv * 2.0 - 1.0) * directions), 0.0); }

float Fog() { return Fog(position); }

#endif
