#name Map/Mist
#queue 2390
#texture _Clouds 0.5
#float _InnerOpacity 1
#float _EdgeOpacity 0
#vector _EnvColor 1 1 1 1
#blend alpha
#cull none
#depthTest always
#depthWrite off
#vertex
// Drifting fog over unexplored cells. It gets thinner towards its edge, where v is 1.
out vec2 position;
out float cover;
flat out vec3 light;

void main()
{
    vec3 vertex = ToWorld(aPosition);
    position = vertex.xz;
    light = ToSrgb(_EnvColor.rgb);
    cover = mix(_InnerOpacity, _EdgeOpacity, aUv.y);
    gl_Position = _ViewProjection * vec4(vertex, 1);
}
#fragment
in vec2 position;
in float cover;
flat in vec3 light;

void main()
{
    float fineNoise = textureLod(_Clouds, position / 64.0 + _Time.x * vec2(0.011, 0.004), 0.0).r;
    float coarseNoise = textureLod(_Clouds, position / 150.0 - _Time.x * vec2(0.005, 0.002), 1.0).r;
    vec3 tint = mix(_FogColor.rgb * 0.86, vec3(1), 0.65 * fineNoise) * light;

    // The edge dissolves into wisps.
    float frayed = clamp(cover + (fineNoise + coarseNoise - 1.0) * 6.0 * cover * cover * (1.0 - cover), 0.0, 1.0);
    pixel = vec4(tint, smoothstep(0.0, 1.0, frayed) * (0.72 + 0.26 * coarseNoise));
}
#pass
#depthWrite on
#vertex
// Resets the depth to that of the ground where the fog is dense. Otherwise the hidden trees would cover lines, rings and soldiers that are
// drawn later. At the thin edge, trees are visible and keep their depth.
out float cover;

void main()
{
    vec3 vertex = ToWorld(aPosition);
    cover = mix(_InnerOpacity, _EdgeOpacity, aUv.y);
    gl_Position = _ViewProjection * vec4(vertex.x, 0, vertex.z, 1);
}
#fragment
in float cover;

void main()
{
    if (cover < 0.5)
        discard;
    pixel = vec4(0);
}
