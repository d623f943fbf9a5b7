#name Map/Outline
#queue 2370
#float _Strength 1
#blend alpha
#cull none
#depthWrite off
#vertex
// The outline of highlighted cells, with a glow on its inner side. The vertex colors set its color.
out vec4 tint;
out vec2 uv;

void main()
{
    vec3 position = ToWorld(aPosition);
    tint = vec4(aColor.rgb, aColor.a * _Strength * FogVisibility(position));
    uv = aUv;

    // Moved slightly towards the camera, the outline looks the same, but crops don't hide it.
    gl_Position = _ViewProjection * vec4(mix(position, _CameraPosition.xyz, 0.01), 1);
}
#fragment
in vec4 tint;
in vec2 uv;

void main()
{
    vec2 offset = abs((uv - 0.5) * vec2(5.25, 4));
    float inside = min(2.0 - offset.y, 2.226 - dot(offset, vec2(0.848, 0.53)));
    float pixelSize = max(fwidth(inside), 0.0001);
    float width = max(0.2, 1.6 * pixelSize);
    float line = clamp(inside / pixelSize + 0.5, 0.0, 1.0) * clamp((width - inside) / pixelSize + 0.5, 0.0, 1.0);
    float glow = 0.3 * step(0.0, inside) * pow(max(1.0 - inside / 0.9, 0.0), 2.0);
    pixel = vec4(tint.rgb, clamp(tint.a, 0.0, 1.0) * max(line, glow));
}
