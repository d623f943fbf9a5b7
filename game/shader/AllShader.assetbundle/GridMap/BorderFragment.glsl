in vec4 tint;
in float inside;

void main()
{
    float pixelSize = max(fwidth(inside), 0.0001);
    float width = max(0.13, 1.6 * pixelSize);
    float line = clamp(inside / pixelSize + 0.5, 0.0, 1.0) * clamp((width - inside) / pixelSize + 0.5, 0.0, 1.0);
    pixel = vec4(tint.rgb, clamp(tint.a * line, 0.0, 1.0));
}
