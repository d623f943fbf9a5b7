in vec4 tint;
in vec2 place;

// The texture's three bands are alike, and so are its halves. The border itself lies in the middle of a band.
void main()
{
    float across = place.y / 0.3125;
    float pixelSize = max(fwidth(across), 0.0001);
    across = fract(min(across, 2.999)) - 0.5;
    float width = max(0.15, 1.6 * pixelSize);
    float line = clamp(across / pixelSize + 0.5, 0.0, 1.0) * clamp((width - across) / pixelSize + 0.5, 0.0, 1.0);
    float glow = 0.4 * step(0.0, across) * pow(1.0 - 2.0 * across, 2.0);
    pixel = vec4(tint.rgb, clamp(tint.a * max(line, glow), 0.0, 1.0));
}
