// The season's paintings: an atlas with two of each kind of ground.
in vec2 spot;
in vec2 square;
in vec3 shade;
in vec2 patches;
in float seen;
flat in vec4 numbers;
flat in float detail;

// Keeps a painting from seeing its neighbours in the atlas.
flat in float margin;

vec2 CornerOf(int kind) { return vec2((kind & 1) * 0.5, float(kind >> 1) * 0.25); }

// One of the two paintings of a kind, repeated over the land. They change places in tufts, so that none is seen to repeat.
vec3 GroundOf(int kind)
{
    uvec2 tuft = uvec2(ivec2(spot * 9.0 + 1000.0));
    uint chance = tuft.x * 1597334677u ^ tuft.y * 3812015801u;
    bool isSecond = patches.x > float((chance * 2654435769u) >> 16) / 65536.0;
    vec2 place = spot / 22.0;
    place = fract(isSecond ? place * 0.87 + 0.33 : place);

    vec2 corner = CornerOf(kind) + vec2(isSecond ? 0.25 : 0.0, 0);
    return textureLod(_MainTex, corner + clamp(place, margin, 1.0 - margin) * 0.25, detail).rgb;
}

// How much of the spot a layer covers: 0 to 1 from its free corners to its own.
float CoverOf(int number, float ragged)
{
    int corners = number & 31;
    if (corners >= 15)
        return 1.0;
    vec4 own = vec4(corners & 1, corners >> 1 & 1, corners >> 2 & 1, corners >> 3 & 1);
    vec2 side = mix(own.xz, own.yw, square.x);
    float cover = mix(side.x, side.y, square.y);
    return cover + ragged * cover * (1.0 - cover) * 4.0;
}
