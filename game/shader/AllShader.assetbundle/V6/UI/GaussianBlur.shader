#queue 3000
#texture _MainTex
#float _BlurSize 1
#float _Brightness 1
#float _Saturation 1
#float _Contrast 1
#cull none
#depthTest always
#depthWrite off
#vertex
out vec2 uv;

void main()
{
    // With _BlurSize 0, the image is already blurred and is drawn on the screen. Only the next pass does that, so this one draws nothing.
    uv = aUv;
    gl_Position = _BlurSize > 0.0 ? ToClipSpace(aPosition) : vec4(0, 0, 0, 1);
}
#fragment
in vec2 uv;

void main()
{
    const float weights[3] = float[](0.375, 0.25, 0.0625);
    vec2 texel = _BlurSize / vec2(textureSize(_MainTex, 0));
    pixel = vec4(0.0);
    for (int y = -2; y <= 2; y++)
        for (int x = -2; x <= 2; x++)
            pixel += texture(_MainTex, uv + vec2(x, y) * texel) * weights[abs(x)] * weights[abs(y)];
}
#blend alpha
#pass
#fragment
void main()
{
    vec3 blurred = texture(_MainTex, uv).rgb * _Brightness;
    blurred = mix(vec3(dot(blurred, vec3(0.2125, 0.7154, 0.0721))), blurred, _Saturation);
    pixel = vec4(mix(vec3(0.5), blurred, _Contrast), color.a);
}
