#name GridMap/grid_map_border
#queue 1861
#blend alpha
#cull none
#write off
#detail 300
#vertex
// A line along the inner side of a border between owners, drawn with the veils of grid_map_hex. Corners tell the colour.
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
#include Border.glsl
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
#include Border.glsl
