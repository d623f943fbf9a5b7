#name GridMap/grid_map_border
#queue 1861
#blend alpha
#cull none
#depthWrite off
#detail 300
#vertex
#include BorderVertex.glsl

// A line along the inner side of a border between owners. The vertex colors set its color.
void main()
{
    vec3 position = ToWorld(aPosition);
    tint = vec4(aColor.rgb, aColor.a * FogVisibility(position));
    inside = DistanceFromBorder();
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
#include BorderFragment.glsl
#detail 0
#depthTest always
#vertex
#include BorderVertex.glsl

void main()
{
    tint = aColor;
    inside = DistanceFromBorder();
    gl_Position = ToClipSpace(aPosition);
}
#fragment
#include BorderFragment.glsl
