#name Overview/Land
#texture _MainTex 0.15 0.37 0.48 1
#vector _Red 1 0 0 0
#vector _Green 0 1 0 0
#vector _Blue 0 0 1 0
#vector _EnvColor 1 1 1 1
#vertex
// The texture already contains the light and shadows of the land. Only the time of day and the shadows of passing clouds are added.
out vec2 uv;
out vec3 shade;
out float visibility;
out float mipmapLevel;

void main()
{
    vec3 position = ToWorld(aPosition);
    vec2 sky = position.xz * 0.05 + _Time.x * vec2(0.05, 0.02);
    float cloud = sin(sky.x + 1.7 * sin(sky.y * 0.8)) * sin(sky.y * 1.2 + 1.4 * sin(sky.x * 0.6));
    shade = ToSrgb(_EnvColor.rgb) * (1.04 - 0.16 * smoothstep(0.3, 0.8, cloud));
    visibility = FogVisibility(position);
    uv = aUv;
    gl_Position = _ViewProjection * vec4(position, 1);

    // The mipmap level. It is 0 as long as a texel covers at least a pixel.
    mipmapLevel = max(0.0, log2(gl_Position.w * _Screen.w * 4.4));
}
#fragment
in vec2 uv;
in vec3 shade;
in float visibility;
in float mipmapLevel;

void main()
{
    // The texture shows summer. Each row of the color matrix gives a channel of the current season.
    vec4 summer = vec4(textureLod(_MainTex, uv, mipmapLevel).rgb, 1);
    vec3 color = vec3(dot(_Red, summer), dot(_Green, summer), dot(_Blue, summer));
    pixel = vec4(mix(_FogColor.rgb, color * shade, visibility), 1);
}
