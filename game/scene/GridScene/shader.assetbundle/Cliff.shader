#name Map/Cliff
#queue 1400
#texture _SeasonGround 0.5
#texture _Clouds 0.5
#texture _Strokes 0.5
#vector _EnvColor 1 1 1 1
#vertex
// Rock walls, and the land on top of them, which has the textures of the surrounding ground. Cliffs aren't replaced when the season
// changes, so the map sets the current ground texture as _SeasonGround. In the vertex colors, red is the light that reaches a vertex, and
// green is 1 for bare rock.
out vec3 position;
out vec3 normal;
out vec3 shade;
out float exposure;
out float bare;
out float richness;
out float visibility;

#include Mood.glsl
#include Richness.glsl

void main()
{
    position = ToWorld(aPosition);
    normal = aNormal;
    exposure = aColor.r;
    bare = aColor.g;
    visibility = FogVisibility(position);

    // With this factor, level parts are as bright as the surrounding ground.
    vec3 flatLight = Daylight(vec3(0, 1, 0));
    shade = ToSrgb(flatLight * _EnvColor.rgb) * MoodAt(position.xz) * inversesqrt(flatLight);

    richness = RichnessAt(position.xz);
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec3 position;
in vec3 normal;
in vec3 shade;
in float exposure;
in float bare;
in float richness;
in float visibility;

#include Atlas.glsl

const vec3 LightRock = vec3(0.67, 0.62, 0.55);
const vec3 DarkRock = vec3(0.42, 0.37, 0.33);

void main()
{
    // Projects the brush strokes along the view direction, as if they were painted on the screen. The camera always looks north.
    vec3 stroke = textureLod(_Strokes, vec2(position.x * 0.1 + position.z * 0.02, (position.z * 0.75 + position.y * 0.65) * 0.035), 1.0).rgb;
    vec3 rock = mix(DarkRock, LightRock, 1.0 - smoothstep(0.3, 0.62, stroke.g));
    vec3 meadow = textureLod(_SeasonGround, TuftUv(Meadow, position.xz, richness, 0.004), 1.0).rgb;
    float soil = smoothstep(0.6, 0.72, normal.y + (stroke.r - 0.4) * 0.12) * (1.0 - bare);

    // Rock has visible facets. Overgrown land is smooth, and at its foot as bright as the surrounding ground.
    vec3 facet = normalize(cross(dFdx(position), dFdy(position)));
    vec3 rough = normalize(normal + facet * (facet.y > 0.0 ? 1.4 : -1.4));
    vec3 soft = mix(vec3(0, 1, 0), normal, 0.75 * smoothstep(0.0, 1.5, position.y));
    vec3 facing = normalize(mix(rough, soft, soil));
    vec3 light = _AmbientLight.rgb * (0.8 + 0.2 * facing.y) * (0.35 + 0.65 * exposure)
        + _SunLight.rgb * max(dot(facing, _SunDirection.xyz), 0.0) * smoothstep(0.35, 0.7, exposure);
    pixel = vec4(mix(_FogColor.rgb, mix(rock, meadow, soil) * shade * sqrt(light), visibility), 1);
}
