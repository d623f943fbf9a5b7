// The season's paintings of the ground: an atlas with two of each kind, row by row as GroundAtlas.cs lays them. Whoever changes it
// changes these numbers, and no shader.
const int Meadow = 0;
const int Earth = 1;
const int Water = 2;
const int Sand = 3;
const int Snow = 4;

const int PaintingsInRow = 4;
const float PaintingPixels = 512.0;

// In the world.
const float PaintingSize = 22.0;

// Where the atlas has a place of a painting, which repeats over the land. The margin keeps it from seeing its neighbours.
vec2 FindPainting(int kind, bool isSecond, vec2 place, float margin)
{
    int painting = kind * 2 + int(isSecond);
    vec2 corner = vec2(painting % PaintingsInRow, painting / PaintingsInRow);
    return (corner + clamp(fract(place), margin, 1.0 - margin)) / float(PaintingsInRow);
}

// The same for a spot of the land. Its two paintings change places in tufts, so that none is seen to repeat; richness, as in
// Richness.glsl, tells how many are of the second one.
vec2 FindTuft(int kind, vec2 spot, float richness, float margin)
{
    uvec2 tuft = uvec2(ivec2(spot * 9.0 + 1000.0));
    uint chance = (tuft.x * 1597334677u ^ tuft.y * 3812015801u) * 2654435769u;
    bool isSecond = richness > float(chance >> 16) / 65536.0;
    vec2 place = spot / PaintingSize;
    return FindPainting(kind, isSecond, isSecond ? place * 0.87 + 0.33 : place, margin);
}
