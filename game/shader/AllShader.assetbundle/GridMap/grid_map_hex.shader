#name GridMap/grid_map_hex
#queue 1860
#blend alpha
#cull none
#write off
#detail 300
#vertex
#include Hexagon.glsl

// Shows who owns the land: a transparent color over each cell, which the vertex colors set.
void main()
{
    vec3 corner = ToWorld(PlaceCorner());
    strength *= SeenThroughFog(corner);
    gl_Position = _ViewProjection * vec4(corner, 1);
}
#fragment
#include Veil.glsl
#detail 0
#test always
#vertex
#include Hexagon.glsl

void main()
{
    gl_Position = ToPicture(PlaceCorner());
}
#fragment
#include Veil.glsl
