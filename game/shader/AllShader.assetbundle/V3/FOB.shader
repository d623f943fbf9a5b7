#name V3/FOB
#texture _MainTex
#texture _FogTex0 0
#texture _FogTex1 0.5
#vector _CamPos 0 0 0 0
#vector _Params 0.5 0.5 0.004 0
#matrix _InverseMVP
#cull none
#test always
#write off
#fragment
// The picture's border is as sharp as its texels; these lie some apart.
float MistAt(vec2 place)
{
    const float reach = 3.5 / 256.0;
    return 0.25 * (texture(_FogTex0, place + vec2(reach, reach * 0.4)).r + texture(_FogTex0, place + vec2(-reach * 0.4, reach)).r
        + texture(_FogTex0, place - vec2(reach, reach * 0.4)).r + texture(_FogTex0, place - vec2(-reach * 0.4, reach)).r);
}

void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec4 far = _InverseMVP * vec4(uv * 2.0 - 1.0, 1.0, 1.0);
    vec3 way = far.xyz / far.w - _CamPos.xyz;
    float distance = -_CamPos.y / way.y;
    pixel = seen;
    if (distance > 0.0 && distance < 1.0)
    {
        // Billows drift over the unknown land and fray its border.
        vec2 spot = _CamPos.xz + way.xz * distance;
        vec3 cloud = texture(_FogTex1, spot / 75.0 + _Time.x * vec2(0.006, 0.002)).rgb;
        vec3 wisp = texture(_FogTex1, spot / 31.0 - _Time.x * vec2(0.004, -0.005)).rgb;
        float billow = 0.65 * cloud.r + 0.35 * wisp.g;
        float mist = MistAt(spot * _Params.z + _Params.xy + (wisp.rb - 0.5) * 0.025);
        float cover = smoothstep(0.1, 0.95, mist + (billow - 0.5) * 0.9 * smoothstep(0.0, 0.3, mist));
        float light = 0.86 + 0.3 * (billow - wisp.b * 0.3);
        pixel.rgb = mix(seen.rgb, vec3(0.83, 0.88, 0.91) * light, cover * 0.93);
    }
}
