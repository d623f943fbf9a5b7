#name V3/FOW
#texture _MainTex
#texture _FogTex0
#texture _FogTex1
#vector _CamPos 0 0 0 0
#vector _Params 0.5 0.5 0.004 0
#matrix _InverseMVP
#cull none
#test always
#write off
#fragment
void main()
{
    vec4 seen = texture(_MainTex, uv);
    vec4 far = _InverseMVP * vec4(uv * 2.0 - 1.0, 1.0, 1.0);
    vec3 way = far.xyz / far.w - _CamPos.xyz;
    float distance = -_CamPos.y / way.y;
    pixel = seen;
    if (distance > 0.0 && distance < 1.0)
    {
        vec2 place = (_CamPos.xz + way.xz * distance) * _Params.z + _Params.xy;
        vec4 open = mix(texture(_FogTex0, place), texture(_FogTex1, place), _Params.w);

        // What was seen once lies in grey mist, the unknown in the dark.
        float grey = dot(seen.rgb, vec3(0.3, 0.59, 0.11));
        vec3 known = mix(vec3(grey), seen.rgb, 0.35) * 0.5 + vec3(0.05, 0.065, 0.08);
        vec3 hidden = mix(vec3(0.055, 0.07, 0.09), known, smoothstep(0.0, 0.9, open.g));
        pixel.rgb = mix(hidden, seen.rgb, smoothstep(0.05, 0.95, open.r));
    }
}
