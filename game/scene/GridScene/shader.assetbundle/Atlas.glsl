// The atlas of the season's ground textures: two for each type of ground, row by row. These constants must match GroundAtlas.cs.
const int Meadow = 0;
const int Earth = 1;
const int Water = 2;
const int Sand = 3;
const int Snow = 4;

const int PaintingsInRow = 4;
const float PaintingPixels = 512.0;

// The size of a ground texture in world units.
const float PaintingSize = 22.0;

// Converts a position in a repeating ground texture to atlas coordinates. The margin keeps neighboring textures from bleeding in.
vec2 FindPainting(int kind, bool isSecond, vec2 place, float margin)
{
    int painting = kind * 2 + int(isSecond);
    vec2 corner = vec2(painting % PaintingsInRow, painting / PaintingsInRow);
    return (corner + clamp(fract(place), margin, 1.0 - margin)) / float(PaintingsInRow);
}

// Returns the atlas coordinates for a position in the world. Small tufts of the two textures alternate so that the repetition isn't
// visible. richness is the fraction of the second texture, see Richness.glsl.
vec2 FindTuft(int kind, vec2 spot, float richness, float margin)
{
    uvec2 tuft = uvec2(ivec2(spot * 9.0 + 1000.0));
    uint chance = (tuft.x * 1597334677u ^ tuft.y * 3812015801u) * 2654435769u;
    bool isSecond = richness > float(chance >> 16) / 65536.0;
    vec2 place = spot / PaintingSize;
    return FindPainting(kind, isSecond, isSecond ? place * 0.87 + 0.33 : place, margin);
}
