// The fraction of the second ground texture, which may be below 0 or above 1. GroundVertex.glsl uses the same formula.
float RichnessAt(vec2 position)
{
    float broad = textureLod(_Clouds, position / 260.0, 2.0).r + textureLod(_Clouds, position / 41.0, 3.0).r * 0.5 - 0.75;
    return (broad + 0.02) / 0.08;
}
