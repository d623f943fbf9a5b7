// Varies the color of the land: shadows of passing clouds, faked hills, and warmer and cooler areas. On snow, all shadows are blue.
#float _Snow 0

vec3 MoodAt(vec2 position)
{
    vec2 sky = position * 0.045 + _Time.x * vec2(0.05, 0.02);
    float cloud = sin(sky.x + 1.7 * sin(sky.y * 0.8)) * sin(sky.y * 1.2 + 1.4 * sin(sky.x * 0.6));
    float hill = sin(position.x * 0.11 + 1.8 * sin(position.y * 0.057)) * sin(position.y * 0.083 + 1.5 * sin(position.x * 0.049));
    float warmth = sin(position.x * 0.021 + 2.0 * sin(position.y * 0.016));
    float tone = 1.0 - 0.17 * smoothstep(0.3, 0.8, cloud) + 0.07 * hill;
    return mix(tone * (1.0 + vec3(0.06, 0.02, -0.05) * warmth), 1.0 - vec3(1.6, 1.1, 0.5) * (1.05 - tone), _Snow);
}
