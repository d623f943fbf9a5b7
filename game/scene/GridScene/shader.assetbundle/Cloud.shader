#name Map/Cloud
#queue 3000
#vector _EnvColor 1 1 1 1
#blend alpha
#vertex
// Slow white banks at the map's border, soft where one looks along them.
out vec3 worldPosition;
out vec3 tint;

void main()
{
    worldPosition = ToWorld(aPosition);
    worldPosition.x += sin(_Time.x * 0.13 + worldPosition.z * 0.05) * 1.5;
    tint = aColor.rgb;
    gl_Position = _ViewProjection * vec4(worldPosition, 1);
}
#fragment
in vec3 worldPosition;
in vec3 tint;

void main()
{
    vec3 normal = normalize(cross(dFdx(worldPosition), dFdy(worldPosition)));
    normal *= sign(dot(normal, _CameraPosition.xyz - worldPosition));
    vec3 light = _AmbientLight.rgb * 1.1 + _SunLight.rgb * (0.45 + 0.5 * max(dot(normal, _SunDirection.xyz), 0.0));
    float rim = abs(dot(normal, normalize(_CameraPosition.xyz - worldPosition)));
    pixel = vec4(ToSeen(ToLinear(tint) * light * _EnvColor.rgb), smoothstep(0.0, 0.35, rim));
}
