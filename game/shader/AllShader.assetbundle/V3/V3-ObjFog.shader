#texture _MainTex
#vector _Color 1 1 1 1
#detail 200
#fragment
void main()
{
    vec4 surface = texture(_MainTex, uv) * _Color * color;
    pixel = vec4(Finish(ToLinear(surface.rgb) * LightAt(uv1, normalize(normal)), worldPosition), surface.a);
}
#detail 100
#fragment
void main()
{
    vec4 surface = texture(_MainTex, uv) * _Color * color;
    pixel = vec4(mix(_FogColor.rgb, surface.rgb, SeenThroughFog(worldPosition)), surface.a);
}
