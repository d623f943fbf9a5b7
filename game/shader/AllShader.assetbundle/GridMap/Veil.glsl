in vec2 spot;
in float strength;
flat in vec3 tint;

void main()
{
    // The distance from the center of the cell, along the three axes of the hexagonal grid.
    vec2 steps = abs(spot);
    pixel = vec4(tint, strength * max(0.0, 1.0 - max(max(steps.x, steps.y), abs(spot.x + spot.y))));
}
