// A cell's veil is strongest in the cell's middle and ends at the middles of all cells around, so that colours melt into each other.
out vec2 spot;
out float strength;
flat out vec3 tint;

// Widens a cell's rectangle, whose corners come row by row, and returns the corner's place.
vec3 PlaceCorner()
{
    vec2 side = vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1) - 0.5;
    spot = vec2(side.x, side.y - side.x / 2.0) * 2.0;
    tint = aColor.rgb;
    strength = aColor.a;

    // Only the client's own colour of the sea is white: it would show cells there.
    vec2 size = tint.g > 0.99 ? vec2(-5.25, -4) : vec2(8) - vec2(5.25, 4);
    return aPosition + vec3(side.x * size.x, 0, side.y * size.y);
}
