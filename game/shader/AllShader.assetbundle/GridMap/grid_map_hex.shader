#name GridMap/grid_map_hex
#queue 1860
#float _IsBorder 0
#blend alpha
#cull none
#write off
#detail 300
#vertex
// Who owns the land: a veil over each cell, or a line along the inner side of a border. Corners tell the colour.
out vec4 tint;
out vec2 place;

void main()
{
    vec3 corner = ToWorld(aPosition);
    tint = vec4(aColor.rgb, aColor.a * SeenThroughFog(corner));
    place = aUv;
    gl_Position = _ViewProjection * vec4(corner, 1);
}
#fragment
in vec4 tint;
in vec2 place;

#include Hexagon.glsl

void main()
{
    pixel = vec4(tint.rgb, clamp(tint.a * (_IsBorder > 0.5 ? BorderAt(place) : VeilAt(place, tint.r)), 0.0, 1.0));
}
#detail 0
#test always
#vertex
out vec4 tint;
out vec2 place;

void main()
{
    tint = aColor;
    place = aUv;
    gl_Position = ToPicture(aPosition);
}
#fragment
in vec4 tint;
in vec2 place;

#include Hexagon.glsl

void main()
{
    pixel = vec4(tint.rgb, clamp(tint.a * (_IsBorder > 0.5 ? BorderAt(place) : VeilAt(place, tint.r)), 0.0, 1.0));
}
