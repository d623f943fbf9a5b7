#name Map/Piece
#queue 1450
#texture _Strokes 0.5
#vector _EnvColor 1 1 1 1
#vertex
// Objects on the map. They are drawn before the ground so that the GPU can skip the ground behind them. The first texture coordinate is
// the movement in the wind, which only foliage has.
out vec3 tint;
out vec2 stroke;
out float leafy;

#include Mood.glsl

void main()
{
    vec3 position = ToWorld(aPosition);
    float gust = sin(_Time.x * 1.7 + position.x * 0.35 + position.z * 0.21) + 0.5 * sin(_Time.x * 3.1 + position.x);
    position.xz += vec2(0.09, 0.04) * gust * aUv.x;

    // Blades of grass are lit like the ground below them.
    vec3 normal = aUv.x > 0.9 ? vec3(0, 1, 0) : normalize(NormalToWorld(aNormal));
    vec3 light = _AmbientLight.rgb * (0.75 + 0.25 * normal.y) + _SunLight.rgb * max(dot(normal, _SunDirection.xyz) * 0.85 + 0.15, 0.0);
    tint = ToSrgb(ToLinear(aColor.rgb) * light * _EnvColor.rgb) * MoodAt(position.xz);
    float visibility = FogVisibility(position);
    tint = mix(_FogColor.rgb, tint, visibility);

    // Projects the brush strokes along the view direction, as if they were painted on the screen. The camera always looks north. Only
    // foliage without snow has strokes.
    stroke = vec2(position.x, position.z * 0.75 + position.y * 0.65) / 9.0;
    leafy = step(0.001, aUv.x) * (1.0 - smoothstep(0.7, 1.0, aColor.b)) * visibility;
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec3 tint;
in vec2 stroke;
in float leafy;

void main()
{
    float leaf = textureLod(_Strokes, stroke, 1.0).r;
    pixel = vec4(tint * mix(1.0, 0.55 + 0.75 * leaf, leafy), 1);
}
