#queue 3000
#texture _MainTex
#texture _RendTex
#blend alpha
#cull none
#depthTest always
#depthWrite off
#fragment
// The opacity of the cover. Its texture has few texels, so interpolate between them for a smooth edge.
float Cover()
{
    vec2 size = vec2(textureSize(_RendTex, 0));
    vec2 texel = uv * size - 0.5;
    vec2 first = (floor(texel) + 0.5) / size, last = first + 1.0 / size, t = fract(texel);
    float low = mix(texture(_RendTex, first).r, texture(_RendTex, vec2(last.x, first.y)).r, t.x);
    float high = mix(texture(_RendTex, vec2(first.x, last.y)).r, texture(_RendTex, last).r, t.x);
    return smoothstep(0.35, 0.65, mix(low, high, t.y));
}

void main()
{
    pixel = texture(_MainTex, uv) * color;
    // Looks like hammered metal.
    pixel.rgb *= 0.95 + 0.12 * sin((uv.x + uv.y * 0.6) * 9.0) + 0.03 * sin((uv.x - uv.y) * 160.0);
    pixel.a *= Cover();
}
