#texture _MainTex
#texture _FogTex0
#texture _FogTex1
#vector _CamPos 0 0 0 0
#vector _Params 0.5 0.5 0.004 0
#matrix _InverseMVP
#cull none
#depthTest always
#depthWrite off
#fragment
void main()
{
    vec4 sceneColor = texture(_MainTex, uv);
    vec4 far = _InverseMVP * vec4(uv * 2.0 - 1.0, 1.0, 1.0);
    vec3 ray = far.xyz / far.w - _CamPos.xyz;
    float distance = -_CamPos.y / ray.y;
    pixel = sceneColor;
    if (distance > 0.0 && distance < 1.0)
    {
        vec2 fogUv = (_CamPos.xz + ray.xz * distance) * _Params.z + _Params.xy;
        vec4 sight = mix(texture(_FogTex0, fogUv), texture(_FogTex1, fogUv), _Params.w);

        // Explored areas are dimly visible through the fog, unexplored ones hardly at all.
        vec3 mist = vec3(0.56, 0.61, 0.66);
        vec3 hidden = mix(sceneColor.rgb, mist, mix(0.94, 0.5, smoothstep(0.0, 0.9, sight.g)));
        pixel.rgb = mix(hidden, sceneColor.rgb, smoothstep(0.05, 0.95, sight.r));
    }
}
