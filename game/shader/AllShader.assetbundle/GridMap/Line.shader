#name Map/Line
#queue 2920
#float _MarkDistance 1
#float _MarksPerSecond 0
#float _MarkLength 0
#float _TipLength 0
#float _GapOpacity 1
#blend alpha
#cull none
#depthWrite off
#vertex
// A line on the ground, with marks that move towards its first point. _MarkDistance is the distance between marks in texture coordinates.
// _MarkLength is the length of a mark, and _TipLength that of its tip, both in line widths. _GapOpacity is the opacity of the thinner line
// between the marks.
out vec4 tint;
out vec2 uv;

void main()
{
    vec3 position = ToWorld(aPosition);
    tint = vec4(aColor.rgb, aColor.a * FogVisibility(position));
    uv = aUv;

    // Half of the line is below the ground. Moved slightly towards the camera, it looks the same, but all of it is visible.
    gl_Position = _ViewProjection * vec4(mix(position, _CameraPosition.xyz, 0.02), 1);
}
#fragment
in vec4 tint;
in vec2 uv;

void main()
{
    float pixelSize = max(length(vec2(dFdx(uv.y), dFdy(uv.y))), 0.0001);
    float widths = pixelSize / max(length(vec2(dFdx(uv.x), dFdy(uv.x))), 0.0001);
    float offset = abs(uv.y - 0.5);
    float along = (fract(uv.x / _MarkDistance + _Time.y * _MarksPerSecond) - 0.5) * _MarkDistance * widths - (offset - 0.25) * _TipLength;
    float mark = 0.46 - length(vec2(max(abs(along) - _MarkLength * 0.5, 0.0), offset));
    float band = 0.22 - offset;

    // Dark edges keep bright lines readable on snow and sand.
    float markOpacity = clamp(mark / pixelSize + 0.5, 0.0, 1.0);
    float bandOpacity = clamp(band / pixelSize + 0.5, 0.0, 1.0) * _GapOpacity;
    float light = mix(0.8, 1.0, markOpacity) * mix(0.45, 1.0, clamp(max(mark, band) / 0.1, 0.0, 1.0));
    pixel = vec4(tint.rgb * light, tint.a * max(markOpacity, bandOpacity));
}
