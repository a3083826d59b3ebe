// Depth alone, as the sun sees it. Crowns let it through here and there, so that their shade is dappled.
#ifdef VERTEX

out vec4 leaf; // place on the tree; w: how much it sways

void main()
{
    leaf = vec4(vertexPosition, vertexColor.b);
    gl_Position = toClip * vec4(Place(), 1.0);
}

#else

in vec4 leaf;

void main()
{
    vec3 at = leaf.xyz * 2.6;
    float holes = sin(at.x + 1.7 * sin(at.z * 1.3)) * sin(at.z * 1.1 + 1.3 * sin(at.y)) * sin(at.y * 0.9 + at.x * 0.4);
    if (leaf.w > 0.05 && holes > 0.10)
        discard;
}

#endif
