#texture _MainTex
#vector _Color 1 1 1 1
#vector _EnvColor 1 1 1 1
#float _Snow 0
#detail 200
#fragment
void main()
{
    vec4 surface = texture(_MainTex, uv) * _Color * color;
    surface.rgb = mix(surface.rgb, vec3(0.9, 0.93, 0.98), _Snow * smoothstep(0.4, 0.9, normal.y));
    pixel = vec4(FinalColor(ToLinear(surface.rgb) * LightAt(uv1, normalize(normal)) * _EnvColor.rgb, worldPosition), surface.a);
}
#detail 100
#fragment
void main()
{
    vec4 surface = texture(_MainTex, uv) * _Color * color;
    pixel = vec4(mix(_FogColor.rgb, surface.rgb, FogVisibility(worldPosition)), surface.a);
}
