#name V3/FOB
#texture _FogTex0 0
#texture _FogTex1 0.5
#vector _CamPos 0 0 0 0
#vector _Params 0.5 0.5 0.004 0
#matrix _InverseMVP
#blend alpha
#cull none
#depthTest always
#depthWrite off
#vertex
// Draws fog over the rendered image. The ray from the camera to the far plane gives the position on the ground.
out vec4 ray;

void main()
{
    ray = _InverseMVP * vec4(aUv * 2.0 - 1.0, 1.0, 1.0);
    ray.xyz -= _CamPos.xyz * ray.w;
    gl_Position = ToClipSpace(aPosition);
}
#fragment
in vec4 ray;

// Averages four samples, since the border of the fog in the texture is hard.
float MistAt(vec2 uv)
{
    const float offset = 3.5 / 256.0;
    return 0.25 * (textureLod(_FogTex0, uv + vec2(offset, offset * 0.4), 0.0).r + textureLod(_FogTex0, uv + vec2(-offset * 0.4, offset), 0.0).r
        + textureLod(_FogTex0, uv - vec2(offset, offset * 0.4), 0.0).r + textureLod(_FogTex0, uv - vec2(-offset * 0.4, offset), 0.0).r);
}

void main()
{
    // Clouds drift over the unknown land and make its border irregular.
    vec2 position = _CamPos.xz - ray.xz * (_CamPos.y / ray.y);
    vec3 cloud = textureLod(_FogTex1, position / 75.0 + _Time.x * vec2(0.006, 0.002), 1.0).rgb;
    vec3 wisp = textureLod(_FogTex1, position / 31.0 - _Time.x * vec2(0.004, -0.005), 1.0).rgb;
    float billow = 0.65 * cloud.r + 0.35 * wisp.g;
    float mist = MistAt(position * _Params.z + _Params.xy + (wisp.rb - 0.5) * 0.025);
    float cover = smoothstep(0.1, 0.95, mist + (billow - 0.5) * 0.9 * smoothstep(0.0, 0.3, mist));
    float light = 0.86 + 0.3 * (billow - wisp.b * 0.3);

    // There is no fog in the sky, or on ground beyond the far plane.
    float isGround = step(0.0, -ray.y - _CamPos.y * ray.w);
    pixel = vec4(vec3(0.83, 0.88, 0.91) * light, cover * 0.93 * isGround);
}
