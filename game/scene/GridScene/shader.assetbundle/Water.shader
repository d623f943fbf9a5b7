#name Map/Water
#texture _MainTex 0 0.2 0.1 1
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _Layers 4
#float _Lift 0
#float _MapSize 4000
#blend alpha
#test lessOrEqual
#vertex
// Water over the ground that Ground.shader draws. Further layers of water over water are deeper. River pieces have no ground
// of their own and are clear where they have no water.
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

    // Mist lies on the sea that ends the map.
    vec2 inside = min(worldPosition.xz, _MapSize - worldPosition.xz);
    seen = SeenThroughFog(worldPosition) * smoothstep(4.0, 70.0, min(inside.x, inside.y));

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

const int Water = 2;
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

vec2 PaintedWater(float second, vec2 spot)
{
    return textureLod(_MainTex, CornerOf(Water) + vec2(second * 0.25, 0) + clamp(fract(spot), 0.002, 0.998) * 0.25, 0.0).rg;
}

void main()
{
    float detail = FindDetail();
    float ragged = patches.y + (textureLod(_Clouds, worldPosition.xz / 24.0, 1.0).g - 0.5) * 0.8;
    vec3 ground = vec3(0);
    bool hasGround = false;
    float cover = 0.0;
    float depth = 0.0;
    for (vec4 left = numbers; left.x > 0.5; left = vec4(left.yzw, 0))
    {
        int number = int(left.x + 0.5);
        float own = CoverOf(number, ragged);
        if (number >> 5 == Water)
        {
            depth += cover > 0.0 ? own : hasGround ? smoothstep(0.45, 1.0, own) * 0.3 : 0.3;
            cover = max(cover, own);
        }
        else
        {
            vec3 color = GroundOf(number >> 5, detail);
            ground = hasGround ? mix(ground, color, smoothstep(0.38, 0.62, own + dot(color - ground, vec3(0.2)))) : color;
            hasGround = true;
        }
    }

    vec2 place = worldPosition.xz;
    float time = _Time.x;
    vec2 drift = vec2(0.35, 0.22) * time;
    vec3 one = textureLod(_Clouds, (place + drift) / 31.0, 0.0).rgb;
    vec3 other = textureLod(_Clouds, (place.yx * 1.31 - drift.yx * 1.4) / 53.0, 0.0).rgb;

    // Turquoise over the shallows, dark blue far out; the bottom shines through near the shore.
    vec3 water = mix(vec3(0.33, 0.67, 0.66), vec3(0.12, 0.43, 0.55), smoothstep(0.1, 1.1, depth));
    water = mix(water, vec3(0.07, 0.32, 0.49), smoothstep(1.0, 2.3, depth));
    if (hasGround)
        water = mix(water, ground * vec3(0.76, 0.98, 0.97), exp(-max(depth, 0.0) * 9.0) * 0.75);
    vec2 net = PaintedWater(0.0, (place + (one.rg - 0.5) * 6.0) / 23.0);
    water = mix(water, vec3(dot(water, vec3(0.2, 0.5, 0.3))) * vec3(0.8, 1.0, 1.16), net.y * 0.6);
    water += net.x * max(0.75 - depth, 0.0) * 0.06;

    // A slow swell, on which the sun glitters, and crests that come and go.
    float swell = one.b + other.r - 1.0;
    water *= 1.0 + 0.2 * swell;
    water += _SunLight.rgb * smoothstep(0.35, 0.6, swell + 0.5 * (other.g - 0.5)) * 0.03;
    float crests = PaintedWater(1.0, (place + vec2(time * 0.8, sin(time * 0.7 + place.x * 0.2) * 0.3)) / 43.0).x;
    water += crests * smoothstep(0.45, 0.7, one.g) * smoothstep(0.4, 0.6, other.b) * 0.45;

    // Foam washes along the shore, whose ground is wet.
    float edge = cover - 0.46;
    float wash = 0.5 + 0.5 * sin(edge * 30.0 - time * 1.5 + one.g * 8.0);
    float foam = smoothstep(0.24, 0.02, edge) * smoothstep(0.65, 1.0, wash * 0.7 + other.b * 0.6) * 0.6;
    foam = max(foam, smoothstep(0.05, 0.0, edge - 0.02 - one.b * 0.04));
    water = mix(water, vec3(0.93), foam * 0.65);

    float isWater = smoothstep(0.42, 0.5, cover);
    vec3 color = mix(ground * mix(1.0, 0.8, smoothstep(0.18, 0.44, cover)), water, isWater);
    pixel = vec4(mix(_FogColor.rgb, color * shade, seen), hasGround ? 1.0 : isWater);
}
