#name GridMap/grid_map_hex
#queue 1860
#blend alpha
#cull none
#write off
#detail 300
#vertex
#include Hexagon.glsl

// Who owns the land: a veil over each cell. Corners tell the colour.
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
