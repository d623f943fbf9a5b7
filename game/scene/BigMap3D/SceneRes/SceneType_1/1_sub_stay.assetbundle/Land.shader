#name Overview/Land
#texture _MainTex 0.15 0.37 0.48 1
#float _Snow 0
#vertex
// The picture has its light, but for shadows of clouds that pass.
out vec2 place;
out float shade;
out float seen;

void main()
{
    vec3 corner = ToWorld(aPosition);
    vec2 sky = corner.xz * 0.05 + _Time.x * vec2(0.05, 0.02);
    float cloud = sin(sky.x + 1.7 * sin(sky.y * 0.8)) * sin(sky.y * 1.2 + 1.4 * sin(sky.x * 0.6));
    shade = 1.04 - 0.16 * smoothstep(0.3, 0.8, cloud);
    seen = SeenThroughFog(corner);
    place = aUv;
    gl_Position = _ViewProjection * vec4(corner, 1);
}
#fragment
in vec2 place;
in float shade;
in float seen;

void main()
{
    vec3 land = texture(_MainTex, place).rgb;
    if (_Snow > 0.0)
    {
        // Snow hides what grows, but for woods and steep rock; water alone is blue.
        float light = dot(land, vec3(0.3, 0.6, 0.1));
        float white = _Snow * (1.0 - smoothstep(0.06, 0.16, land.b - land.r)) * smoothstep(0.1, 0.45, light);
        land = mix(land, vec3(0.9, 0.93, 0.98) * (0.62 + 0.6 * light), white * 0.85);
    }

    pixel = vec4(mix(_FogColor.rgb, land * shade, seen), 1);
}
