// The atlas of the season's ground textures: two for each type of ground, row by row. These constants must match GroundAtlas.cs.
const int Meadow = 0;
const int Earth = 1;
const int Water = 2;
const int Sand = 3;
const int Snow = 4;

const int TexturesPerRow = 4;
const float TexturePixels = 512.0;

// The size of a ground texture in world units.
const float TextureWorldSize = 22.0;

// Converts a position in a repeating ground texture to atlas coordinates. The margin keeps neighboring textures from bleeding in.
vec2 AtlasUv(int kind, bool isSecond, vec2 uv, float margin)
{
    int index = kind * 2 + int(isSecond);
    vec2 origin = vec2(index % TexturesPerRow, index / TexturesPerRow);
    return (origin + clamp(fract(uv), margin, 1.0 - margin)) / float(TexturesPerRow);
}

// Returns the atlas coordinates for a position in the world. Small tufts of the two textures alternate so that the repetition isn't
// visible. richness is the fraction of the second texture, see Richness.glsl.
vec2 TuftUv(int kind, vec2 position, float richness, float margin)
{
    // Tufts are slanted strokes, whose columns are shifted against each other. Squares would be noticeable from nearby.
    int column = int(position.x * 12.0 + position.y * 2.0 + 1000.0);
    uvec2 tuft = uvec2(column, int(position.y * 4.0 + float(column) * 0.618 + 1000.0));
    uint chance = (tuft.x * 1597334677u ^ tuft.y * 3812015801u) * 2654435769u;
    bool isSecond = richness > float(chance >> 16) / 65536.0;
    vec2 uv = position / TextureWorldSize;
    return AtlasUv(kind, isSecond, isSecond ? uv * 0.87 + 0.33 : uv, margin);
}
