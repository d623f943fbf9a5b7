// The color of a cell is strongest in its center and fades out towards the centers of its neighbors so that the colors blend.
out vec2 cellPosition;
out float strength;
flat out vec3 tint;

// Enlarges the rectangle of a cell to the centers of its neighbors, and returns the vertex position. Vertices are in row order.
vec3 PlaceVertex()
{
    vec2 side = vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1) - 0.5;
    cellPosition = vec2(side.x, side.y - side.x / 2.0) * 2.0;
    tint = aColor.rgb;
    strength = aColor.a;

    // Only the sea is white in the client's data. It should have no color on the map, so collapse its rectangles.
    vec2 size = tint.g > 0.99 ? vec2(-5.25, -4) : vec2(8) - vec2(5.25, 4);
    return aPosition + vec3(side.x * size.x, 0, side.y * size.y);
}
