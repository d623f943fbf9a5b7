// A border strip covers an edge between two cells. Half of its width is inside the owner's cell.
out vec4 tint;
out float inside;

// The border cuts corners instead of zigzagging along the cells. Returns the distance of a vertex from it, which is positive on the inner
// side.
float DistanceFromBorder()
{
    // If the border continues around the same cell, the strip ends between the center and a corner of the cell, otherwise on the next edge.
    vec2 cell = aPosition.xz / 4.0 - vec2(0.65625, 0.5);
    float column = round(cell.x);
    float row = cell.y - 0.5 * (1.0 - mod(column, 2.0));
    bool isNearMiddle = length(vec2(cell.x - column, row - round(row))) < 0.42;
    bool isInner = (gl_VertexID & 2) != 0;
    return (isInner ? 1.0 : 0.0) - (isNearMiddle == isInner ? 0.75 : 0.25);
}
