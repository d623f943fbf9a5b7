// The ground layers in fragment shaders. GroundVertex.glsl sets the inputs.
in vec2 position;
in vec2 squareUv;
in vec3 shade;
in vec2 patches;
in float visibility;
flat in vec4 textureIndices;
flat in float mipmapLevel;
flat in float margin;

vec3 GroundOf(int kind) { return textureLod(_MainTex, TuftUv(kind, position, patches.x, margin), mipmapLevel).rgb; }

// The opacity of a layer, interpolated between the corners of the square: 1 at corners that it covers, 0 at the others.
float CoverOf(int textureIndex, float ragged)
{
    int corners = textureIndex & 31;
    if (corners >= 15)
        return 1.0;
    vec4 covered = vec4(corners & 1, corners >> 1 & 1, corners >> 2 & 1, corners >> 3 & 1);
    vec2 side = mix(covered.xz, covered.yw, squareUv.x);
    float cover = mix(side.x, side.y, squareUv.y);
    return cover + ragged * cover * (1.0 - cover) * 4.0;
}
