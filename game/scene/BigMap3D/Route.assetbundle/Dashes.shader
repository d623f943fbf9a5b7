#name Overview/Route
#queue 2900
#blend alpha
#cull none
#depthTest always
#depthWrite off
#fragment
void main()
{
    // A line with dashes that move towards the destination. It is drawn over hills, but below names.
    float side = abs(uv.y - 0.5) * 2.0;
    float dash = smoothstep(0.3, 0.38, abs(fract(uv.x * 0.22 - _Time.y * 0.9) - 0.5));
    vec3 tint = mix(vec3(0.36, 0.08, 0.04), color.rgb, 1.0 - smoothstep(0.6, 0.85, side));
    pixel = vec4(mix(tint, vec3(1, 0.95, 0.75), dash * (1.0 - smoothstep(0.4, 0.6, side))), color.a * (1.0 - smoothstep(0.85, 1.0, side)));
}
