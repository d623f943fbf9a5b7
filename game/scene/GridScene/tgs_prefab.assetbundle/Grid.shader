#name Map/CellGrid
#queue 2900
#vector _Color 1 1 1 1
#float _Width 1
#blend alpha
#cull none
#depthWrite off
#vertex
// The color of a cell, and a line along its inner edge that is _Width pixels wide.
out vec4 tint;
out float inside;

void main()
{
    tint = aColor;
    inside = aUv.x;

    // Moved slightly towards the camera, the lines look the same, but crops don't hide them.
    gl_Position = _ViewProjection * vec4(mix(ToWorld(aPosition), _CameraPosition.xyz, 0.01), 1);
}
#fragment
in vec4 tint;
in float inside;

void main()
{
    float pixelSize = max(length(vec2(dFdx(inside), dFdy(inside))), 0.0001);
    float line = clamp(_Width + 0.5 - inside / pixelSize, 0.0, 1.0) * _Color.a;
    float cover = mix(tint.a, 1.0, line);
    pixel = vec4(mix(tint.rgb * tint.a, _Color.rgb, line) / max(cover, 0.0001), cover);
}
