#name Map/Meadow
#texture _MainTex 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _Layers 1
#float _Lift 0
#vertex
#include Mood.glsl
#include Atlas.glsl
#include Corner.glsl

void main() { PlaceCorner(); }
#fragment
// Ground of one kind, most of the land. It has a shader of its own, since Ground.shader's loop costs also where it has nothing to do.
#include Atlas.glsl
#include Paintings.glsl

void main()
{
    pixel = vec4(mix(_FogColor.rgb, GroundOf(int(numbers.x + 0.5) >> 5) * shade, seen), 1);
}
