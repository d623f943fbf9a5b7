#name GridMap/grid_map_border
#queue 1861
#blend alpha
#cull none
#write off
#detail 300
#vertex
#include Strip.glsl

// A line along the inner side of a border between owners. The vertex colors set its color.
void main()
{
    vec3 corner = ToWorld(aPosition);
    tint = vec4(aColor.rgb, aColor.a * SeenThroughFog(corner));
    inside = PlaceCorner();
    gl_Position = _ViewProjection * vec4(corner, 1);
}
#fragment
#include Border.glsl
#detail 0
#test always
#vertex
#include Strip.glsl

void main()
{
    tint = aColor;
    inside = PlaceCorner();
    gl_Position = ToPicture(aPosition);
}
#fragment
#include Border.glsl
