#name Map/Hill
#queue 1400
#texture _SeasonGround 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _HasSnow 0
#vertex
// Green hills and dunes, which have the textures of the surrounding ground. In the vertex colors, red is the light that reaches a vertex,
// and green is 1 for sand.
out vec2 texturePosition;
out vec3 shade;
out float richness;
out float visibility;
flat out int kind;

#include Mood.glsl
#include Richness.glsl
#include Atlas.glsl

void main()
{
    vec3 position = ToWorld(aPosition);
    visibility = FogVisibility(position);

    // The foot of a hill is lit like level ground so that it blends in.
    float foot = 1.0 - smoothstep(0.0, 0.7, position.y);
    vec3 normal = normalize(mix(aNormal, vec3(0, 1, 0), foot));
    float exposure = mix(aColor.r, 1.0, foot);

    // Level parts are as bright as the surrounding ground.
    vec3 flatLight = Daylight(vec3(0, 1, 0));
    vec3 light = _AmbientLight.rgb * (0.8 + 0.2 * normal.y) * (0.35 + 0.65 * exposure)
        + _SunLight.rgb * max(dot(normal, _SunDirection.xyz), 0.0) * smoothstep(0.35, 0.7, exposure);
    shade = ToSrgb(flatLight * _EnvColor.rgb) * MoodAt(position.xz) * sqrt(light / flatLight);

    richness = RichnessAt(position.xz);
    kind = _HasSnow > 0.5 ? Snow : aColor.g > 0.5 ? Sand : Meadow;
    texturePosition = position.xz - normal.xz * position.y * 0.9;
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec2 texturePosition;
in vec3 shade;
in float richness;
in float visibility;
flat in int kind;

#include Atlas.glsl

void main()
{
    vec3 ground = textureLod(_SeasonGround, TuftUv(kind, texturePosition, richness, 0.004), 1.0).rgb;
    pixel = vec4(mix(_FogColor.rgb, ground * shade, visibility), 1);
}
