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

// Lets the details of two ground textures fray their border. The weights of the channels compensate for the brightness of snow, which
// would otherwise spread to the edges of its squares and look like stairs.
float FrayOf(vec3 color, vec3 ground) { return dot(color - ground, vec3(0.8, 1.3, -1.0)); }

vec3 AddLayer(vec3 ground, vec3 color, float cover) { return mix(ground, color, smoothstep(0.15, 0.85, cover)); }
