#queue 3000
#texture _MainTex
#vector _BGColor 0.5 0.5 0.5 0
#float _BGDiff 0.02
#blend alpha
#cull none
#depthTest always
#depthWrite off
#fragment
void main()
{
    // Pixels with the color of the background are transparent.
    vec3 source = texture(_MainTex, uv).rgb;
    vec3 difference = abs(source - _BGColor.rgb);
    float opacity = smoothstep(_BGDiff * 0.5, _BGDiff, max(difference.r, max(difference.g, difference.b)));
    pixel = vec4(source, opacity) * color;
}
