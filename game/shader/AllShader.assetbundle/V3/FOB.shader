#name V3/FOB
#texture _FogTex0 0
#texture _FogTex1 0.5
#vector _CamPos 0 0 0 0
#vector _Params 0.5 0.5 0.004 0
#matrix _InverseMVP
#blend alpha
#cull none
#test always
#write off
#vertex
// Mist over the picture. The way from the eye to what is farthest in it leads through the ground.
out vec4 way;

void main()
{
    way = _InverseMVP * vec4(aUv * 2.0 - 1.0, 1.0, 1.0);
    way.xyz -= _CamPos.xyz * way.w;
    gl_Position = ToPicture(aPosition);
}
#fragment
in vec4 way;

// The texture's border is as sharp as its texels; these lie some apart.
float MistAt(vec2 place)
{
    const float reach = 3.5 / 256.0;
    return 0.25 * (textureLod(_FogTex0, place + vec2(reach, reach * 0.4), 0.0).r + textureLod(_FogTex0, place + vec2(-reach * 0.4, reach), 0.0).r
        + textureLod(_FogTex0, place - vec2(reach, reach * 0.4), 0.0).r + textureLod(_FogTex0, place - vec2(-reach * 0.4, reach), 0.0).r);
}

void main()
{
    // Billows drift over the unknown land and fray its border.
    vec2 spot = _CamPos.xz - way.xz * (_CamPos.y / way.y);
    vec3 cloud = textureLod(_FogTex1, spot / 75.0 + _Time.x * vec2(0.006, 0.002), 1.0).rgb;
    vec3 wisp = textureLod(_FogTex1, spot / 31.0 - _Time.x * vec2(0.004, -0.005), 1.0).rgb;
    float billow = 0.65 * cloud.r + 0.35 * wisp.g;
    float mist = MistAt(spot * _Params.z + _Params.xy + (wisp.rb - 0.5) * 0.025);
    float cover = smoothstep(0.1, 0.95, mist + (billow - 0.5) * 0.9 * smoothstep(0.0, 0.3, mist));
    float light = 0.86 + 0.3 * (billow - wisp.b * 0.3);

    // Nothing lies over the sky, nor over ground that is too far to be drawn.
    float isGround = step(0.0, -way.y - _CamPos.y * way.w);
    pixel = vec4(vec3(0.83, 0.88, 0.91) * light, cover * 0.93 * isGround);
}
