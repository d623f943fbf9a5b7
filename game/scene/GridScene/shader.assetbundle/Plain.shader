#name Map/Plain
#queue 2350
#float _IsLit 0
#vector _EnvColor 1 1 1 1
#blend alpha
#cull none
#depthWrite off
#vertex
// Plain vertex colors. The second texture coordinate is the transparency. With _IsLit, the colors get the light of the ground.
out vec4 tint;

void main()
{
    vec3 position = ToWorld(aPosition);
    vec3 light = mix(vec3(1), ToSrgb(Daylight(vec3(0, 1, 0)) * _EnvColor.rgb), _IsLit);
    tint = vec4(mix(_FogColor.rgb, aColor.rgb * light, FogVisibility(position)), 1.0 - aUv.y);
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec4 tint;

void main()
{
    pixel = tint;
}
