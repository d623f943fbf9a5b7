// A corner of the ground. Each square has up to four layers, one over the other: texture numbers of the map, which are a kind of
// ground * 32 and the corners that it covers. Places are in world units, and colours as the eye sees them.
out vec2 spot;
out vec2 square;
out vec3 shade;
out vec2 patches;
out float seen;
flat out vec4 numbers;
flat out float detail;
flat out float margin;

// Neighbouring squares come from different programs: what they share has to lie in the same place to the last bit.
invariant gl_Position;

// How much smaller the copy of a painting is that serves for what is far: each step halves it. From the part of the ground that
// a pixel shows.
float FindDetail(vec3 corner, float depth)
{
    mat3 toPicture = mat3(_ViewProjection[0].xyw, _ViewProjection[2].xyw, (_ViewProjection[1] * corner.y + _ViewProjection[3]).xyw);
    float area = 4.0 * _Screen.z * _Screen.w * depth * depth * depth / max(abs(determinant(toPicture)), 0.000001);
    return round(max(0.5 * log2(area) + log2(PaintingPixels / PaintingSize), 0.0));
}

void PlaceCorner()
{
    vec3 corner = ToWorld(vec3(aPosition.x, _Lift, aPosition.z));
    gl_Position = _ViewProjection * vec4(corner, 1);
    spot = corner.xz;
    seen = SeenThroughFog(corner);
    detail = FindDetail(corner, gl_Position.w);
    margin = exp2(detail) * 0.5 / PaintingPixels;

    // A mesh of single layers has the number in its height.
    numbers = (_Layers < 1.5 ? vec4(aPosition.y, 0, 0, 0) : aColor) * 255.0;

    // Corners come row by row; those of river pieces tell their place.
    square = _Lift > 0.0 ? aUv : vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);

    shade = ToSeen(Daylight(vec3(0, 1, 0)) * _EnvColor.rgb) * MoodAt(spot);

    // Where the second paintings lie, and how ragged borders are.
    vec2 broad = textureLod(_Clouds, spot / 260.0, 2.0).rg - 0.5;
    vec2 small = textureLod(_Clouds, spot / 41.0, 3.0).rg - 0.5;
    patches = vec2((broad.r + small.r * 0.5 + 0.02) / 0.08, small.g);
}
