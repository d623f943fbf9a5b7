#texture _MainTex
#texture _BrushTex
#texture _BrushTex2
#vector _Color 1 1 1 1
#vector _UV 0 0 0 0
#float _Size 16
#float _Size2 0
#float _Alpha 1
#cull none
#depthTest always
#depthWrite off
#fragment
float Stamp(sampler2D brush, float size)
{
    vec2 brushUv = (uv - _UV.xy) * vec2(textureSize(_MainTex, 0)) / max(size, 0.001) + 0.5;
    return brushUv == clamp(brushUv, 0.0, 1.0) ? texture(brush, brushUv).a : 0.0;
}

void main()
{
    vec4 under = texture(_MainTex, uv);
    float ink = max(Stamp(_BrushTex, _Size), Stamp(_BrushTex2, _Size2)) * _Alpha * _Color.a;
    float remaining = under.a * (1.0 - ink);
    pixel = vec4((_Color.rgb * ink + under.rgb * remaining) / max(ink + remaining, 0.001), ink + remaining);
}
