#name Map/Mask
#queue 2380
#vector _Color 0 0 0 1
#float _SightAlpha 0.1
#blend alpha
#cull none
#depthTest always
#depthWrite off
#vertex
// Dims cells, including the objects on them. Like the borders in BorderVertex.glsl, the mask cuts corners so that they cover its edge.
void main()
{
    gl_Position = ToClipSpace(aPosition + vec3(aUv.x, 0, aUv.y) * 0.25);
}
#fragment
void main()
{
    pixel = vec4(_Color.rgb, _SightAlpha);
}
