#queue 3000
#texture _MainTex
#vector _BGColor 0.5 0.5 0.5 0
#float _BGDiff 0.02
#blend alpha
#cull none
#test always
#write off
#fragment
void main()
{
    // Pixels with the color of the background are transparent.
    vec3 seen = texture(_MainTex, uv).rgb;
    vec3 off = abs(seen - _BGColor.rgb);
    float there = smoothstep(_BGDiff * 0.5, _BGDiff, max(off.r, max(off.g, off.b)));
    pixel = vec4(seen, there) * color;
}
