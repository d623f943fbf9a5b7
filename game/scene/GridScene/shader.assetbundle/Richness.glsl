// Where the ground has its second paintings, as Corner.glsl lays them: from 0 or less for none to 1 or more for nothing else.
float RichnessAt(vec2 spot)
{
    float broad = textureLod(_Clouds, spot / 260.0, 2.0).r + textureLod(_Clouds, spot / 41.0, 3.0).r * 0.5 - 0.75;
    return (broad + 0.02) / 0.08;
}
