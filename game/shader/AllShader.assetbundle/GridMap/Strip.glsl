// A strip lies along an edge between two cells, from half outside of the owner's cell to half inside.
out vec4 tint;
out float inside;

// The border cuts the corners, so that steps of cells become a line with few bends: how far a corner of the strip lies inside of it.
float PlaceCorner()
{
    // Where the border goes on around the cell, the strip ends between the cell's middle and its corner, else on the next edge.
    vec2 cell = aPosition.xz / 4.0 - vec2(0.65625, 0.5);
    float column = round(cell.x);
    float row = cell.y - 0.5 * (1.0 - mod(column, 2.0));
    bool isNearMiddle = length(vec2(cell.x - column, row - round(row))) < 0.42;
    bool isInner = (gl_VertexID & 2) != 0;
    return (isInner ? 1.0 : 0.0) - (isNearMiddle == isInner ? 0.75 : 0.25);
}
