#name Map/Ground
#texture _MainTex 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _LayerCount 4
#float _Height 0
#vertex
#include Mood.glsl
#include Atlas.glsl
#include GroundVertex.glsl

void main() { PlaceVertex(); }
#fragment
// Map squares with several layers of ground, whose borders are irregular. Meadow.shader draws squares with a single layer.
#include Atlas.glsl
#include GroundLayers.glsl

void main()
{
    vec3 ground = GroundOf(int(textureIndices.x + 0.5) >> 5);
    float ragged = patches.y + (textureLod(_Clouds, position / 13.0, 1.0).g - 0.5) * 3.2;
    for (vec3 remaining = textureIndices.yzw; remaining.x > 0.5; remaining = vec3(remaining.yz, 0))
    {
        int textureIndex = int(remaining.x + 0.5);
        vec3 color = GroundOf(textureIndex >> 5);
        ground = AddLayer(ground, color, CoverOf(textureIndex, ragged + FrayOf(color, ground)));
    }

    pixel = vec4(mix(_FogColor.rgb, ground * shade, visibility), 1);
}
