#name Map/SmallMap
#queue 3000
#texture _MainTex
#blend alpha
#cull none
#depthTest always
#depthWrite off
#fragment
// Converts the client's flat region colors to those of a drawn map.
vec3 DrawAt(vec2 position)
{
    vec3 region = textureLod(_MainTex, position, 0.0).rgb;
    bool isSea = region.b < 0.02 && region.g > 0.98 && (region.r < 0.02 || region.r > 0.98);
    bool isLake = region.r + region.g < 0.02;
    if (isSea || isLake)
        return vec3(0.2, 0.37, 0.45);
    if (abs(region.r - region.g) + abs(region.g - region.b) < 0.01)
        return vec3(0.52, 0.45, 0.36);
    return mix(vec3(0.84, 0.76, 0.56), region, 0.2);
}

void main()
{
    vec2 step = fwidth(uv) * 0.25;
    vec3 drawn = DrawAt(uv + step) + DrawAt(uv - step) + DrawAt(uv + vec2(step.x, -step.y)) + DrawAt(uv + vec2(-step.x, step.y));
    pixel = vec4(drawn / 4.0, 1) * color;
}
