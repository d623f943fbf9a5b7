#name Map/Cloud
#queue 3000
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#blend alpha
#depthWrite off
#vertex
// Drifting fog over the border of the map.
out vec3 tint;
out vec2 wisp;
out float cover;

void main()
{
    vec3 position = ToWorld(aPosition);
    position.x += sin(_Time.x * 0.11 + position.z * 0.05 + position.y) * 3.0;
    tint = mix(_FogColor.rgb, vec3(1), 0.3 + 0.04 * position.y) * aColor.rgb * ToSrgb(_EnvColor.rgb);
    wisp = position.xz / 70.0 + vec2(_Time.x * 0.006, position.y * 0.07);
    cover = 1.0 - aUv.y;
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec3 tint;
in vec2 wisp;
in float cover;

void main()
{
    vec3 cloud = textureLod(_Clouds, wisp, 0.0).rgb;

    // Billows are brighter on the side that faces the sun.
    float light = cloud.g - textureLod(_Clouds, wisp + vec2(0.04, 0.01), 1.0).g;
    pixel = vec4(tint * (0.98 + 0.45 * light), smoothstep(0.12, 0.75, cover * (0.3 + 1.2 * cloud.r)));
}
