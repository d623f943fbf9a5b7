#name Map/Road
#queue 2300
#texture _SeasonGround 0.5
#texture _Strokes 0.5
#vector _EnvColor 1 1 1 1
#vector _Tint 1.22 1.22 1.22 1
#blend alpha
#depthWrite off
#vertex
// A dirt road in the color of the season's soil, with wheel tracks and overgrown edges. _Tint is darker in snow.
out vec2 position;
out float across;
out vec3 shade;
out float visibility;

#include Mood.glsl

void main()
{
    vec3 vertex = ToWorld(aPosition);
    position = vertex.xz;
    across = aUv.x;
    shade = ToSrgb(Daylight(vec3(0, 1, 0)) * _EnvColor.rgb) * MoodAt(position);
    visibility = FogVisibility(vertex);
    gl_Position = _ViewProjection * vec4(vertex, 1);
}
#fragment
in vec2 position;
in float across;
in vec3 shade;
in float visibility;

#include Atlas.glsl

void main()
{
    vec3 stroke = textureLod(_Strokes, position / 7.0, 1.0).rgb;
    float mipmapLevel = max(log2(length(fwidth(position)) * 16.0), 0.0);
    vec3 earth = textureLod(_SeasonGround, AtlasUv(Earth, false, position / TextureWorldSize, 0.01), mipmapLevel).rgb;
    float track = 1.0 - smoothstep(0.0, 0.14, abs(across - 0.24));
    vec3 color = earth * (_Tint.rgb - 0.2 * track + 0.1 * stroke.b);
    float worn = 1.0 - smoothstep(0.55, 0.95, across + (stroke.r - 0.4) * 0.5);
    pixel = vec4(mix(_FogColor.rgb, color * shade, visibility), worn);
}
