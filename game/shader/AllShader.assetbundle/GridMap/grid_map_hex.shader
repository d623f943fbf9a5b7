#name GridMap/grid_map_hex
#queue 1860
#blend alpha
#cull none
#depthWrite off
#detail 300
#vertex
#include CellVertex.glsl

// Shows who owns the land: a transparent color over each cell, which the vertex colors set.
void main()
{
    vec3 position = ToWorld(PlaceVertex());
    strength *= FogVisibility(position);
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
#include CellFragment.glsl
#detail 0
#depthTest always
#vertex
#include CellVertex.glsl

void main()
{
    gl_Position = ToClipSpace(PlaceVertex());
}
#fragment
#include CellFragment.glsl
