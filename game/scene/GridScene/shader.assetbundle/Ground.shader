#name Map/Ground
#texture _MainTex 0.5
#texture _Clouds 0.5
#vector _EnvColor 1 1 1 1
#float _Layers 4
#float _Lift 0
#vertex
#include Mood.glsl
#include Atlas.glsl
#include Corner.glsl

void main() { PlaceCorner(); }
#fragment
// Map squares with several layers of ground, whose borders are irregular. Meadow.shader draws squares with a single layer.
#include Atlas.glsl
#include Paintings.glsl

void main()
{
    vec3 ground = GroundOf(int(numbers.x + 0.5) >> 5);
    float ragged = patches.y + (textureLod(_Clouds, spot / 13.0, 1.0).g - 0.5) * 1.9;
    for (vec3 left = numbers.yzw; left.x > 0.5; left = vec3(left.yz, 0))
    {
        int number = int(left.x + 0.5);
        vec3 own = GroundOf(number >> 5);
        ground = mix(ground, own, smoothstep(0.38, 0.62, CoverOf(number, ragged) + dot(own - ground, vec3(0.2))));
    }

    pixel = vec4(mix(_FogColor.rgb, ground * shade, seen), 1);
}
