in vec2 spot;
in float strength;
flat in vec3 tint;
flat in vec3 rim;

void main()
{
    // How far the place lies inside the hexagon, in world units.
    vec2 aside = abs(spot);
    float inside = min(2.0 - aside.y, 2.226 - dot(aside, vec2(0.848, 0.53)));
    float pixels = inside / max(fwidth(inside), 0.0001);
    float edge = clamp(inside * rim.x + rim.y, 0.0, 1.0);
    pixel = vec4(tint, strength * clamp(pixels + 0.5, 0.0, 1.0) * (1.0 + rim.z * edge));
}
