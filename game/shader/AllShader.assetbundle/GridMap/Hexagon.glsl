// A cell's rectangle, whose corners come row by row, and how its veil changes from the hexagon's edge inwards.
out vec2 spot;
out float strength;
flat out vec3 tint;
flat out vec3 rim;

// The texture's four quarters: land, what is built on, areas and water.
void PlaceCorner(float seen)
{
    vec2 side = vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);
    vec2 quarter = round(aUv * 2.0 - side);
    spot = (side - 0.5) * vec2(5.25, 4);
    tint = aColor.rgb;

    // White, the colour of nobody, would show the cells at the edge of a sea.
    strength = quarter.x * quarter.y > 0.5 && tint.r > 0.9 ? 0.0 : aColor.a * seen;

    // Land has thin dark edges, what is built on broad bright ones: how fast they fade inwards, from where, and how strong they are.
    rim = quarter.x > 0.5 ? vec3(0) : quarter.y > 0.5 ? vec3(-16.7, 1.67, -0.35) : vec3(-2.0, 1.4, 0.5);
}
