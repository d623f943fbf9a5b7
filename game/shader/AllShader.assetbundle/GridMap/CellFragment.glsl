in vec2 cellPosition;
in float strength;
flat in vec3 tint;

void main()
{
    // The distance from the center of the cell, along the three axes of the hexagonal grid.
    vec2 steps = abs(cellPosition);
    pixel = vec4(tint, strength * max(0.0, 1.0 - max(max(steps.x, steps.y), abs(cellPosition.x + cellPosition.y))));
}
