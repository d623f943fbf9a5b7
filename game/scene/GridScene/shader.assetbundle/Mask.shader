#name Map/Mask
#queue 2380
#vector _Color 0 0 0 1
#float _SightAlpha 0.1
#blend alpha
#cull none
#test always
#write off
#vertex
// Covers cells, and what stands on them, evenly. Its edge cuts the corners as Strip.glsl does, so that it lies under the borders.
void main()
{
    gl_Position = ToPicture(aPosition + vec3(aUv.x, 0, aUv.y) * 0.25);
}
#fragment
void main()
{
    pixel = vec4(_Color.rgb, _SightAlpha);
}
