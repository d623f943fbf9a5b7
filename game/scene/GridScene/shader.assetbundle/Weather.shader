#name Map/Weather
#queue 2950
#texture _RegionData 0
#texture _BorderData 0
#texture _RegionWeatherMap 0
#texture _Clouds 0.5
#float _RegionSize 1
#blend alpha
#cull none
#depthTest always
#depthWrite off
#vertex
// The weather of each region, drawn in front of the map: 1 rain, 2 snow, 3 mist. It fades out towards the region's border. On permanent
// snow, it snows instead of raining.
out vec2 uv;
out vec2 position;

void main()
{
    vec3 vertex = ToWorld(aPosition);
    uv = aUv;
    position = vertex.xz;
    gl_Position = _ViewProjection * vec4(vertex, 1);
}
#fragment
in vec2 uv;
in vec2 position;

float Chance(vec2 seed)
{
    return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453);
}

// The opacity of a layer of raindrops or snowflakes, which fall in columns on the screen.
float FallAt(vec2 screenPosition, float size, float speed, vec2 shape)
{
    vec2 grid = screenPosition / size;
    grid.x += grid.y * 0.12;
    float column = floor(grid.x);
    grid.y += _Time.x * speed * (0.8 + 0.4 * Chance(vec2(column, size)));
    vec2 drop = vec2(fract(grid.x), fract(grid.y)) - vec2(0.2 + 0.6 * Chance(vec2(column, floor(grid.y))), 0.5);
    return (1.0 - smoothstep(0.2, 1.0, length(drop / shape))) * step(0.45, Chance(vec2(floor(grid.y), column)));
}

vec4 Rain(vec2 screenPosition, float cloud)
{
    float rain = min(FallAt(screenPosition, 34.0, 5.5, vec2(0.035, 0.42)) + 0.7 * FallAt(screenPosition + 13.0, 21.0, 7.0, vec2(0.045, 0.4)), 1.0);
    return vec4(mix(vec3(0.1, 0.16, 0.26), vec3(0.85, 0.92, 1), rain), mix(0.05 + 0.17 * cloud, 0.4, rain));
}

vec4 Snow(vec2 screenPosition, float cloud)
{
    float snow = FallAt(screenPosition, 46.0, 0.75, vec2(0.06)) + FallAt(screenPosition + 17.0, 29.0, 0.95, vec2(0.07)) + FallAt(screenPosition + 5.0, 19.0, 1.2, vec2(0.08));
    return vec4(0.93, 0.95, 1, mix(0.08 + 0.14 * cloud, 0.9, min(snow, 1.0)));
}

void main()
{
    float region = textureLod(_RegionData, uv, 0.0).r * 255.0;
    vec2 land = textureLod(_BorderData, uv, 0.0).rg;

    // The byte of a region is kind * 64 + strength.
    float data = floor(textureLod(_RegionWeatherMap, vec2((region + 0.5) / 256.0, 0.5), 0.0).a * 255.0 + 0.5);
    float weather = floor(data / 64.0);
    float amount = smoothstep(0.02, 0.5, land.r * _RegionSize) * (data - weather * 64.0) / 63.0;
    if (weather < 0.5 || amount <= 0.0)
        discard;

    vec2 screenPosition = gl_FragCoord.xy * 720.0 * _Screen.w;
    float cloud = textureLod(_Clouds, position / 210.0 + _Time.x * vec2(0.008, 0.003), 1.0).r;
    if (weather < 2.5)
    {
        float cold = weather < 1.5 ? smoothstep(0.1, 0.9, land.g) : 1.0;
        pixel = cold <= 0.0 ? Rain(screenPosition, cloud) : cold >= 1.0 ? Snow(screenPosition, cloud) : mix(Rain(screenPosition, cloud), Snow(screenPosition, cloud), cold);
    }
    else
    {
        pixel = vec4(mix(_FogColor.rgb, vec3(1), 0.4), 0.55 * smoothstep(0.42, 0.85, cloud));
    }
    pixel.a *= amount;
}
