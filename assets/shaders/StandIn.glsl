// Shown in place of whatever is missing or broken.
#ifdef VERTEX

out vec3 position;

void main()
{
    position = Place();
    gl_Position = toClip * vec4(position, 1.0);
}

#else

in vec3 position;

out vec4 color;

void main()
{
    vec3 cell = floor((position + cameraPosition.xyz) * 4.0 + 0.37);
    color = vec4(mod(cell.x + cell.y + cell.z, 2.0) * vec3(1.0, 0.0, 1.0), 0.0);
}

#endif
