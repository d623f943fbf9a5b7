#name Map/Mountain
#queue 1400
#texture _SeasonGround 0.5
#texture _Clouds 0.5
#texture _Strokes 0.5
#texture _Relief 0.5 0.5 1 1
#vector _EnvColor 1 1 1 1
#vector _Light 0.55 0.5 0.45 1
#vector _Dark 0.35 0.3 0.28 1
#float _SnowHeight 12
#vertex
// Mountains. Gentle slopes have the textures of the surrounding ground, and snow starts at the height _SnowHeight. In the vertex colors,
// green is 1 in deserts. The texture coordinates are the index and the length of the mountain type, which give its square in the relief
// texture.
out vec3 position;
out vec3 shade;
out vec2 texturePosition;
out vec2 reliefUv;
out float richness;
out float visibility;
flat out float sandy;
flat out vec3 dark;
flat out vec3 light;

#include Mood.glsl
#include Richness.glsl

void main()
{
    position = ToWorld(aPosition);
    sandy = aColor.g;

    // Where snow covers everything, the light is strong, so desert rock is darker and less red.
    vec3 pale = _SnowHeight > 0.5 ? vec3(1) : vec3(0.8, 0.87, 1.0);
    dark = sandy > 0.5 ? vec3(0.6, 0.46, 0.36) * pale : _Dark.rgb;
    light = sandy > 0.5 ? vec3(0.84, 0.69, 0.53) * pale : _Light.rgb;
    reliefUv = (vec2(mod(aUv.x, 6.0), floor(aUv.x / 6.0)) + 0.5 + aPosition.xz / aUv.y) / 6.0;
    visibility = FogVisibility(position);

    // With this factor, level parts are as bright as the surrounding ground.
    vec3 flatLight = Daylight(vec3(0, 1, 0));
    shade = ToSrgb(flatLight * _EnvColor.rgb) * MoodAt(position.xz) * inversesqrt(flatLight);
    richness = RichnessAt(position.xz);

    // Shifts the texture with the height so that it isn't stretched on slopes.
    texturePosition = position.xz - aNormal.xz * position.y * 0.9;
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec3 position;
in vec3 shade;
in vec2 texturePosition;
in vec2 reliefUv;
in float richness;
in float visibility;
flat in float sandy;
flat in vec3 dark;
flat in vec3 light;

#include Atlas.glsl

void main()
{
    // Projects the brush strokes along the view direction, as if they were painted on the screen. The camera always looks north.
    vec3 stroke = textureLod(_Strokes, vec2(position.x * 0.06 + position.z * 0.012, (position.z * 0.75 + position.y * 0.65) * 0.028), 1.0).rgb;

    // The strokes add detail to the normals of the relief, most of all on steep slopes.
    vec3 relief = textureLod(_Relief, reliefUv, 0.0).rgb;
    vec2 lean = relief.rg * 2.0 - 1.0;
    lean += (stroke.gr - 0.42) * (0.6 - 0.5 * sandy) * dot(lean, lean);
    vec3 normal = vec3(lean.x, sqrt(max(1.0 - dot(lean, lean), 0.0)), lean.y);

    // Cracks are dark. Desert rock also has horizontal layers.
    float layer = smoothstep(-0.2, 0.2, sin(position.y * 3.6 + stroke.b * 2.2) + stroke.r * 1.6 - 0.7);
    vec3 rock = mix(dark, light, mix(1.0 - smoothstep(0.3, 0.62, stroke.g), layer, sandy * 0.5));

    // Soil covers gentle slopes. Snow also covers steeper ones: it fills the cracks and ends at the edges of the rock.
    float snow = smoothstep(0.5, 0.66, normal.y - 0.1 * sandy + (stroke.g - 0.45) * 0.3 + clamp((position.y - _SnowHeight) * 0.1, -1.0, 0.14));
    snow *= sandy > 0.5 && _SnowHeight > 0.5 ? 0.0 : 1.0;
    float soil = max(smoothstep(0.62, 0.8, normal.y - 0.13 * sandy + (stroke.r - 0.4) * 0.14 - (0.012 + 0.05 * sandy) * position.y), snow);
    int kind = snow > 0.5 ? Snow : sandy > 0.5 ? Sand : Meadow;
    vec3 ground = textureLod(_SeasonGround, AtlasUv(kind, richness > stroke.r, texturePosition / TextureWorldSize, 0.004), 1.0).rgb;

    vec3 lighting = _AmbientLight.rgb * (0.8 + 0.2 * normal.y) * (0.6 + 0.4 * relief.b)
        + _SunLight.rgb * max(dot(normal, _SunDirection.xyz), 0.0) * smoothstep(0.25, 0.6, relief.b);
    pixel = vec4(mix(_FogColor.rgb, mix(rock, ground, soil) * shade * sqrt(lighting), visibility), 1);
}
