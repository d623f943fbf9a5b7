#name Map/Meadow
#texture _MainTex 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _LayerCount 1
#float _Height 0
#vertex
#include Mood.glsl
#include Atlas.glsl
#include GroundVertex.glsl

void main() { PlaceVertex(); }
#fragment
// Map squares with a single layer of ground, which are most of the land. The loop in Ground.shader would make them slower.
#include Atlas.glsl
#include GroundLayers.glsl

void main()
{
    pixel = vec4(mix(_FogColor.rgb, GroundOf(int(textureIndices.x + 0.5) >> 5) * shade, visibility), 1);
}
