#name Map/Hill
#queue 1400
#texture _SeasonGround 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _HasSnow 0
#vertex
// Green hills and dunes, which have the textures of the surrounding ground. In the vertex colors, red is the light that reaches a vertex,
// and green is 1 for sand.
out vec2 along;
out vec3 shade;
out float richness;
out float seen;
flat out int kind;

#include Mood.glsl
#include Richness.glsl
#include Atlas.glsl

void main()
{
    vec3 place = ToWorld(aPosition);
    seen = SeenThroughFog(place);

    // The foot of a hill is lit like level ground so that it blends in.
    float foot = 1.0 - smoothstep(0.0, 0.7, place.y);
    vec3 normal = normalize(mix(aNormal, vec3(0, 1, 0), foot));
    float open = mix(aColor.r, 1.0, foot);

    // Level parts are as bright as the surrounding ground.
    vec3 flatLight = Daylight(vec3(0, 1, 0));
    vec3 light = _AmbientLight.rgb * (0.8 + 0.2 * normal.y) * (0.35 + 0.65 * open)
        + _SunLight.rgb * max(dot(normal, _SunDirection.xyz), 0.0) * smoothstep(0.35, 0.7, open);
    shade = ToSeen(flatLight * _EnvColor.rgb) * MoodAt(place.xz) * sqrt(light / flatLight);

    richness = RichnessAt(place.xz);
    kind = _HasSnow > 0.5 ? Snow : aColor.g > 0.5 ? Sand : Meadow;
    along = place.xz - normal.xz * place.y * 0.9;
    gl_Position = _ViewProjection * vec4(place, 1);
}
#fragment
in vec2 along;
in vec3 shade;
in float richness;
in float seen;
flat in int kind;

#include Atlas.glsl

void main()
{
    vec3 ground = textureLod(_SeasonGround, FindTuft(kind, along, richness, 0.004), 1.0).rgb;
    pixel = vec4(mix(_FogColor.rgb, ground * shade, seen), 1);
}
