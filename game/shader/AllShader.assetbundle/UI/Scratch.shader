#queue 3000
#texture _MainTex
#texture _RendTex
#blend alpha
#cull none
#test always
#write off
#fragment
void main()
{
    pixel = texture(_MainTex, uv) * color;
    pixel.a *= texture(_RendTex, uv).r;
}
