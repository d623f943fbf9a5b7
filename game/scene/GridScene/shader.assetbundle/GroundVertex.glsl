// The vertex shader of the ground. Each map square has up to four layers, given by the map's texture indices: type of ground * 32 + bits
// for the corners that the layer covers. Positions are in world units, and colors are gamma-encoded.
out vec2 position;
out vec2 squareUv;
out vec3 shade;
out vec2 patches;
out float visibility;
flat out vec4 textureIndices;
flat out float mipmapLevel;
flat out float margin;

// Neighboring squares may be drawn by different programs. Without this, rounding differences would leave gaps between them.
invariant gl_Position;

// The mipmap level of the ground texture, based on the area of ground that a pixel covers.
float FindMipmapLevel(vec3 vertex, float depth)
{
    mat3 toScreen = mat3(_ViewProjection[0].xyw, _ViewProjection[2].xyw, (_ViewProjection[1] * vertex.y + _ViewProjection[3]).xyw);
    float area = 4.0 * _Screen.z * _Screen.w * depth * depth * depth / max(abs(determinant(toScreen)), 0.000001);
    return round(max(0.5 * log2(area) + log2(TexturePixels / TextureWorldSize), 0.0));
}

void PlaceVertex()
{
    vec3 vertex = ToWorld(vec3(aPosition.x, _Height, aPosition.z));
    gl_Position = _ViewProjection * vec4(vertex, 1);
    position = vertex.xz;
    visibility = FogVisibility(vertex);
    mipmapLevel = FindMipmapLevel(vertex, gl_Position.w);
    margin = exp2(mipmapLevel) * 0.5 / TexturePixels;

    // Meshes with a single layer store its texture index in the height of the vertices.
    textureIndices = (_LayerCount < 1.5 ? vec4(aPosition.y, 0, 0, 0) : aColor) * 255.0;

    // The position within the square. Vertices are in row order, except for those of river objects, which have texture coordinates.
    squareUv = _Height > 0.0 ? aUv : vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);

    shade = ToSrgb(Daylight(vec3(0, 1, 0)) * _EnvColor.rgb) * MoodAt(position);

    // x is the fraction of the second ground texture, as in Richness.glsl. y makes the borders between types of ground irregular.
    vec2 broad = textureLod(_Clouds, position / 260.0, 2.0).rg - 0.5;
    vec2 small = textureLod(_Clouds, position / 41.0, 3.0).rg - 0.5;
    patches = vec2((broad.r + small.r * 0.5 + 0.02) / 0.08, small.g);
}
