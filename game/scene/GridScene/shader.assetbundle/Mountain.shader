#name Map/Mountain
#queue 1400
#texture _SeasonGround 0.5
#texture _Strokes 0.5
#vector _EnvColor 1 1 1 1
#vector _Light 0.55 0.5 0.45 1
#vector _Dark 0.35 0.3 0.28 1
#float _SnowFrom 12
#vertex
// Mountains, drawn before the ground that hides their feet. They carry the ground's own paintings where they are not steep, and
// snow above a height. The red of their corners' colour is how much light reaches them, green is 1 for those that stand in sand.
out vec3 place;
out vec3 normal;
out vec3 shade;
out vec2 along;
out float open;
out float sandy;
out float seen;

#include Mood.glsl

void main()
{
    place = ToWorld(aPosition);
    normal = aNormal;
    open = aColor.r;
    sandy = aColor.g;
    seen = SeenThroughFog(place);

    // As bright as the flat ground around it.
    vec3 flatLight = Daylight(vec3(0, 1, 0));
    shade = ToSeen(flatLight * _EnvColor.rgb) * MoodAt(place.xz) * inversesqrt(flatLight);

    // Paintings run on up the slopes instead of being stretched.
    along = place.xz - normal.xz * place.y * 0.9;
    gl_Position = _ViewProjection * vec4(place, 1);
}
#fragment
in vec3 place;
in vec3 normal;
in vec3 shade;
in vec2 along;
in float open;
in float sandy;
in float seen;

const vec2 Meadow = vec2(0, 0);
const vec2 Sand = vec2(0.5, 0.25);
const vec2 Snow = vec2(0, 0.5);
const vec2 Rock = vec2(0, 0.75);

void main()
{
    // Rock looks as if painted on the picture, from top to bottom: the camera always looks north.
    vec3 stroke = textureLod(_Strokes, vec2(place.x * 0.1 + place.z * 0.02, (place.z * 0.75 + place.y * 0.65) * 0.035), 1.0).rgb;
    vec3 facet = normalize(cross(dFdx(place), dFdy(place)));
    vec3 facing = normalize(normal + facet * (facet.y > 0.0 ? 1.4 : -1.4));
    bool isSandy = sandy > 0.5;

    // Cracks of the rock; that of deserts is red and has layers.
    float layer = abs(fract(place.y * 0.5 + stroke.b * 0.4) - 0.5) * 2.0;
    vec3 rock = isSandy
        ? mix(vec3(0.5, 0.27, 0.17), vec3(0.87, 0.6, 0.4), layer * (1.2 - stroke.g))
        : mix(_Dark.rgb, _Light.rgb, smoothstep(0.62, 0.3, stroke.g));

    // Painted ground lies on what is flat enough, snow on more: it fills the cracks and ends at the rock's edges.
    float flatness = normal.y + (stroke.r - 0.4) * 0.12;
    float hold = mix(normal.y, facing.y, 0.6) + (stroke.g - 0.45) * 0.3;
    float snow = isSandy ? 0.0 : smoothstep(0.62, 0.7, hold + clamp((place.y - _SnowFrom) * 0.1, -1.0, 0.14));
    float soil = max(smoothstep(0.68, 0.8, flatness - 0.012 * place.y), snow);
    bool isGrown = place.y + stroke.b * 1.6 > 1.2 && _SnowFrom >= 0.0 && !isSandy && snow < 0.5;
    vec2 corner = snow > 0.5 ? Snow : isSandy ? Sand : isGrown ? Meadow : Rock;
    vec3 ground = textureLod(_SeasonGround, corner + clamp(fract(along / 22.0), 0.004, 0.996) * 0.25, 1.0).rgb;
    vec3 color = mix(rock, ground, isGrown ? soil * 0.85 : soil);

    vec3 light = _AmbientLight.rgb * (0.8 + 0.2 * facing.y) * (0.35 + 0.65 * open)
        + _SunLight.rgb * max(dot(facing, _SunDirection.xyz), 0.0) * smoothstep(0.35, 0.7, open);
    pixel = vec4(mix(_FogColor.rgb, color * shade * sqrt(light), seen), 1);
}
