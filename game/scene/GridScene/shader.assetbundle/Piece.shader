#name Map/Piece
#queue 2400
#vector _EnvColor 1 1 1 1
#blend alpha
#vertex
// Things on the map, without pictures: their corners have colours, and texture coordinates that tell how much the wind moves
// them and how clear they are. Shadows are clear too, and lie under all others of the mesh.
out vec3 worldPosition;
out vec3 tint;
out float clear;
out float sway;

void main()
{
    worldPosition = ToWorld(aPosition);
    float gust = sin(_Time.x * 1.7 + worldPosition.x * 0.35 + worldPosition.z * 0.21) + 0.5 * sin(_Time.x * 3.1 + worldPosition.x);
    worldPosition.xz += vec2(0.09, 0.04) * gust * aUv.x;
    tint = aColor.rgb;
    clear = aUv.y;
    sway = aUv.x;
    gl_Position = _ViewProjection * vec4(worldPosition, 1);
}
#fragment
in vec3 worldPosition;
in vec3 tint;
in float clear;
in float sway;

void main()
{
    // Each triangle is lit as a whole; thin blades, which sway most, as the ground below them.
    vec3 normal = normalize(cross(dFdx(worldPosition), dFdy(worldPosition)));
    normal *= sign(dot(normal, _CameraPosition.xyz - worldPosition));
    normal = sway > 0.9 ? vec3(0, 1, 0) : normal;
    vec3 light = _AmbientLight.rgb * (0.72 + 0.28 * normal.y) + _SunLight.rgb * max(dot(normal, _SunDirection.xyz) * 0.85 + 0.15, 0.0);
    float seen = SeenThroughFog(worldPosition);
    pixel = vec4(ToSeen(mix(_FogLight.rgb, ToLinear(tint) * light * _EnvColor.rgb, seen)), 1.0 - clear);
}
