#vector _Color 0 0 0 0
#texture _LastPainting 0
#cull none
#depthTest always
#depthWrite off
#fragment
void main()
{
    vec4 last = texture(_LastPainting, uv);
    pixel = mix(_Color, last, last.a);
}
