#name Map/Ground
#texture _MainTex 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _Layers 4
#float _Lift 0
#vertex
// Ground in up to four layers, one over the other. Each is a texture number of the map: its kind of ground * 32, and the
// corners of the square that it covers. The season's atlas has two paintings of each kind. Places are in world units, and
// colours as the eye sees them. Water.shader draws the squares with water and shares most of this.
out vec3 worldPosition;
out vec2 square;
out vec3 shade;
out vec2 patches;
out float seen;
flat out vec4 numbers;

#include Mood.glsl

void main()
{
    worldPosition = ToWorld(vec3(aPosition.x, _Lift, aPosition.z));
    gl_Position = _ViewProjection * vec4(worldPosition, 1);
    seen = SeenThroughFog(worldPosition);

    // A mesh of single layers has the number in its height.
    numbers = (_Layers < 1.5 ? vec4(aPosition.y, 0, 0, 0) : aColor) * 255.0;

    // Corners come row by row; those of river pieces tell their place.
    square = _Lift > 0.0 ? aUv : vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);

    shade = ToSeen(Daylight(vec3(0, 1, 0)) * _EnvColor.rgb) * MoodAt(worldPosition.xz);

    // Where the second paintings lie, and how ragged borders are.
    vec2 broad = textureLod(_Clouds, worldPosition.xz / 260.0, 2.0).rg - 0.5;
    vec2 small = textureLod(_Clouds, worldPosition.xz / 41.0, 3.0).rg - 0.5;
    patches = vec2((broad.r + small.r * 0.5 + 0.02) / 0.08, small.g);
}
#fragment
in vec3 worldPosition;
in vec2 square;
in vec3 shade;
in vec2 patches;
in float seen;
flat in vec4 numbers;

const float PaintingSize = 22.0;

vec2 CornerOf(int kind) { return vec2((kind & 1) * 0.5, float(kind >> 1) * 0.25); }

// One of the two paintings of a kind, repeated over the land. They change places in tufts, so that none is seen to repeat.
vec3 GroundOf(int kind, float detail)
{
    uvec2 tuft = uvec2(ivec2(worldPosition.xz * 9.0 + 1000.0));
    uint chance = tuft.x * 1597334677u ^ tuft.y * 3812015801u;
    bool isSecond = patches.x > float((chance * 2654435769u) >> 16) / 65536.0;
    vec2 spot = worldPosition.xz / PaintingSize;
    spot = fract(isSecond ? spot.yx * 0.87 + 0.33 : spot);

    // It must not see its neighbours in the atlas.
    float margin = exp2(ceil(detail)) * 0.5 / 512.0;
    vec2 corner = CornerOf(kind) + vec2(isSecond ? 0.25 : 0.0, 0);
    return textureLod(_MainTex, corner + clamp(spot, margin, 1.0 - margin) * 0.25, detail).rgb;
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

// Smaller copies of the paintings serve for what is far.
float FindDetail()
{
    vec2 dx = dFdx(worldPosition.xz);
    vec2 dy = dFdy(worldPosition.xz);
    return round(max(0.25 * log2(dot(dx, dx) * dot(dy, dy)) + log2(512.0 / PaintingSize), 0.0));
}

void main()
{
    float detail = FindDetail();
    vec3 ground = GroundOf(int(numbers.x + 0.5) >> 5, detail);

    // Borders wind, and fray into tufts.
    float ragged = patches.y + (numbers.y > 0.5 ? textureLod(_Clouds, worldPosition.xz / 24.0, 1.0).g - 0.5 : 0.0) * 1.3;
    for (vec3 left = numbers.yzw; left.x > 0.5; left = vec3(left.yz, 0))
    {
        int number = int(left.x + 0.5);
        vec3 own = GroundOf(number >> 5, detail);
        ground = mix(ground, own, smoothstep(0.38, 0.62, CoverOf(number, ragged) + dot(own - ground, vec3(0.2))));
    }

    pixel = vec4(mix(_FogColor.rgb, ground * shade, seen), 1);
}
