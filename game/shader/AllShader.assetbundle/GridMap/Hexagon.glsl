// How far a place of a cell's rectangle lies inside its hexagon, in world units; the rectangle goes from 0 to 1.
float InsideHexagon(vec2 cell)
{
    vec2 spot = abs((cell - 0.5) * vec2(5.25, 4));
    return min(2.0 - spot.y, 2.226 - dot(spot, vec2(0.848, 0.53)));
}

// The four quarters: land, what is built on, areas and water. White, the colour of nobody, would show the cells at the edge of a sea.
float VeilAt(vec2 place, float red)
{
    vec2 quarter = floor(place * 2.0);
    float inside = InsideHexagon(place * 2.0 - quarter);
    float pixelSize = max(fwidth(inside), 0.0001);
    float cover = clamp(inside / pixelSize + 0.5, 0.0, 1.0);
    float line = smoothstep(0.1, 0.04, inside) * clamp(0.12 / pixelSize, 0.0, 1.0);
    if (quarter.x > 0.5)
        return quarter.y > 0.5 && red > 0.9 ? 0.0 : cover;
    return cover * (quarter.y > 0.5 ? 1.0 - 0.35 * line : 1.0 + 0.5 * smoothstep(0.7, 0.2, inside));
}

// The texture's three bands are alike, and so are its halves. The border itself lies in the middle of a band.
float BorderAt(vec2 place)
{
    float across = place.y / 0.3125;
    float pixelSize = max(fwidth(across), 0.0001);
    across = fract(min(across, 2.999)) - 0.5;
    float width = max(0.15, 1.6 * pixelSize);
    float line = clamp(across / pixelSize + 0.5, 0.0, 1.0) * clamp((width - across) / pixelSize + 0.5, 0.0, 1.0);
    float glow = 0.4 * step(0.0, across) * pow(1.0 - 2.0 * across, 2.0);
    return max(line, glow);
}
