#name Map/Water
#texture _MainTex 0 0.2 0.1 1
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _LayerCount 4
#float _Height 0
#float _MapSize 4000
#blend alpha
#depthTest lessOrEqual
#vertex
// Map squares with water, including the ground at the shore. Each further layer of water is deeper. River objects have no ground of their
// own, and are transparent where there is no water.
#include Mood.glsl
#include Atlas.glsl
#include GroundVertex.glsl

void main()
{
    PlaceVertex();

    // The sea fades into fog at the edge of the map.
    vec2 inside = min(position, _MapSize - position);
    visibility *= smoothstep(4.0, 70.0, min(inside.x, inside.y));
}
#fragment
#include Atlas.glsl
#include GroundLayers.glsl

vec2 PaintedWater(bool isSecond, vec2 uv) { return textureLod(_MainTex, AtlasUv(Water, isSecond, uv, 0.002), 0.0).rg; }

void main()
{
    // Shores are less irregular than the borders between other types of ground.
    float winding = textureLod(_Clouds, position / 13.0, 1.0).g - 0.5;
    vec3 ground = vec3(0);
    bool hasGround = false;
    float cover = 0.0;
    float depth = 0.0;
    for (vec4 remaining = textureIndices; remaining.x > 0.5; remaining = vec4(remaining.yzw, 0))
    {
        int textureIndex = int(remaining.x + 0.5);
        int kind = textureIndex >> 5;
        vec3 color = kind == Water ? ground : GroundOf(kind);
        float opacity = CoverOf(textureIndex, patches.y + winding * (kind == Water ? 0.8 : 3.2) + FrayOf(color, ground));
        if (kind == Water)
        {
            depth += cover > 0.0 ? opacity : hasGround ? smoothstep(0.45, 1.0, opacity) * 0.3 : 0.3;
            cover = max(cover, opacity);
        }
        else
        {
            ground = hasGround ? AddLayer(ground, color, opacity) : color;
            hasGround = true;
        }
    }

    float time = _Time.x;
    vec2 drift = vec2(0.35, 0.22) * time;
    vec3 one = textureLod(_Clouds, (position + drift) / 31.0, 0.0).rgb;
    vec3 other = textureLod(_Clouds, (position.yx * 1.31 - drift.yx * 1.4) / 53.0, 0.0).rgb;

    // Turquoise in shallow water, and dark blue in deep water. Near the shore, the bottom is visible.
    vec3 water = mix(vec3(0.33, 0.67, 0.66), vec3(0.12, 0.43, 0.55), smoothstep(0.1, 1.1, depth));
    water = mix(water, vec3(0.07, 0.32, 0.49), smoothstep(1.0, 2.3, depth));
    if (hasGround)
        water = mix(water, ground * vec3(0.76, 0.98, 0.97), exp(-max(depth, 0.0) * 9.0) * 0.75);
    vec2 caustics = PaintedWater(false, (position + (one.rg - 0.5) * 6.0) / 23.0);
    water = mix(water, vec3(dot(water, vec3(0.2, 0.5, 0.3))) * vec3(0.8, 1.0, 1.16), caustics.y * 0.6);
    water += caustics.x * max(0.75 - depth, 0.0) * 0.06;

    // A slow swell that glitters in the sun, and wave crests that appear and vanish.
    float swell = one.b + other.r - 1.0;
    water *= 1.0 + 0.2 * swell;
    water += _SunLight.rgb * smoothstep(0.35, 0.6, swell + 0.5 * (other.g - 0.5)) * 0.03;
    float crests = PaintedWater(true, (position + vec2(time * 0.8, sin(time * 0.7 + position.x * 0.2) * 0.3)) / 43.0).x;
    water += crests * smoothstep(0.45, 0.7, one.g) * smoothstep(0.4, 0.6, other.b) * 0.45;

    // Foam moves along the shore, where the ground is wet.
    float edge = cover - 0.46;
    float wash = 0.5 + 0.5 * sin(edge * 30.0 - time * 1.5 + one.g * 8.0);
    float foam = (1.0 - smoothstep(0.02, 0.24, edge)) * smoothstep(0.65, 1.0, wash * 0.7 + other.b * 0.6) * 0.6;
    foam = max(foam, 1.0 - smoothstep(0.0, 0.05, edge - 0.02 - one.b * 0.04));
    water = mix(water, vec3(0.93), foam * 0.65);

    float isWater = smoothstep(0.42, 0.5, cover);
    vec3 color = mix(ground * mix(1.0, 0.8, smoothstep(0.18, 0.44, cover)), water, isWater);
    pixel = vec4(mix(_FogColor.rgb, color * shade, visibility), hasGround ? 1.0 : isWater);
}
