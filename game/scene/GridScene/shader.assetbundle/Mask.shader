#name Map/Mask
#queue 2380
#vector _Color 0 0 0 1
#float _SightAlpha 0.1
#blend alpha
#cull none
#test always
#write off
#vertex
// Covers cells, and what stands on them, evenly; at the fog's edge it fades along v.
out float cover;

void main()
{
    cover = _SightAlpha * (1.0 - aUv.y);
    gl_Position = ToPicture(aPosition);
}
#fragment
in float cover;

void main()
{
    pixel = vec4(_Color.rgb, cover);
}
