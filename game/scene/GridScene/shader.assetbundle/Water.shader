#name Map/Water
#texture _MainTex 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _Layers 4
#float _Lift 0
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

void main()
{
    worldPosition = ToWorld(vec3(aPosition.x, _Lift, aPosition.z));
    gl_Position = _ViewProjection * vec4(worldPosition, 1);
    seen = SeenThroughFog(worldPosition);

    // A mesh of single layers has the number in its height.
    numbers = (_Layers < 1.5 ? vec4(aPosition.y, 0, 0, 0) : aColor) * 255.0;

    // Corners come row by row; those of river pieces tell their place.
    square = _Lift > 0.0 ? aUv : vec2(gl_VertexID & 1, gl_VertexID >> 1 & 1);

    // What changes slowly over the land: its warmth, its brightness, and hills that are only light and shade.
    vec3 broad = textureLod(_Clouds, worldPosition.xz / 260.0, 2.0).rgb - 0.5;
    vec3 small = textureLod(_Clouds, worldPosition.xz / 41.0, 3.0).rgb - 0.5;
    float slope = textureLod(_Clouds, (worldPosition.xz + vec2(5, 9)) / 260.0, 2.0).g - 0.5 - broad.g;
    shade = ToSeen(Daylight(vec3(0, 1, 0)) * _EnvColor.rgb * (1.0 + slope * 2.2));
    shade *= 1.0 + vec3(0.22, 0.1, -0.1) * broad.b + 0.16 * broad.r;

    // Where the second paintings lie, and how ragged borders are.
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
float CoverOf(int number)
{
    int corners = number & 31;
    if (corners >= 15)
        return 1.0;
    vec4 own = vec4(corners & 1, corners >> 1 & 1, corners >> 2 & 1, corners >> 3 & 1);
    vec2 side = mix(own.xz, own.yw, square.x);
    float cover = mix(side.x, side.y, square.y);
    return cover + patches.y * cover * (1.0 - cover) * 4.0;
}

// Smaller copies of the paintings serve for what is far.
float FindDetail()
{
    vec2 dx = dFdx(worldPosition.xz);
    vec2 dy = dFdy(worldPosition.xz);
    return max(0.25 * log2(dot(dx, dx) * dot(dy, dy)) + log2(512.0 / PaintingSize), 0.0);
}

float PaintedWater(float second, vec2 spot)
{
    return textureLod(_MainTex, CornerOf(Water) + vec2(second * 0.25, 0) + clamp(fract(spot), 0.002, 0.998) * 0.25, 0.0).r;
}

void main()
{
    float detail = FindDetail();
    vec3 ground = vec3(0);
    bool hasGround = false;
    float cover = 0.0;
    float depth = 0.0;
    for (vec4 left = numbers; left.x > 0.5; left = vec4(left.yzw, 0))
    {
        int number = int(left.x + 0.5);
        float own = CoverOf(number);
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
    vec3 one = texture(_Clouds, (place + drift) / 17.0).rgb;
    vec3 other = texture(_Clouds, (place.yx * 1.31 - drift.yx * 1.4) / 23.0).rgb;

    // The bottom shines through shallow water, with a net of light on it.
    vec3 water = mix(vec3(0.31, 0.66, 0.67), vec3(0.1, 0.37, 0.5), clamp(depth, 0.0, 1.0));
    if (hasGround)
        water = mix(water, ground * vec3(0.76, 0.98, 0.97), exp(-max(depth, 0.0) * 9.0) * 0.75);
    water += PaintedWater(0.0, (place + (one.rg - 0.5) * 3.0) / 19.0) * max(0.9 - depth, 0.0) * 0.075;

    // Small waves, whose crests come and go.
    water *= 0.9 + 0.1 * (one.b + other.r);
    float crests = PaintedWater(1.0, (place + vec2(time * 0.8, sin(time * 0.7 + place.x * 0.2) * 0.3)) / 43.0);
    water += crests * smoothstep(0.44, 0.66, one.g) * 0.45;

    // Foam comes and goes along the shore, whose ground is wet.
    float edge = cover - 0.46;
    float wash = 0.5 + 0.5 * sin(edge * 30.0 - time * 1.5 + one.g * 8.0);
    float foam = smoothstep(0.24, 0.02, edge) * smoothstep(0.65, 1.0, wash * 0.7 + other.b * 0.6) * 0.7;
    foam = max(foam, smoothstep(0.05, 0.0, edge - 0.02 - one.b * 0.04));
    water = mix(water, vec3(0.93), foam * 0.7);

    float isWater = smoothstep(0.42, 0.5, cover);
    vec3 color = mix(ground * mix(1.0, 0.8, smoothstep(0.18, 0.44, cover)), water, isWater);
    pixel = vec4(mix(_FogColor.rgb, color * shade, seen), hasGround ? 1.0 : isWater);
}
