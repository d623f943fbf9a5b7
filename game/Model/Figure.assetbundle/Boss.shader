#name SLG/Boss
#queue 2420
#texture _MainTex
#float _Alpha 1
#vector _EnvColor 1 1 1 1
#vector _LightDir -5 10 -2.3 40
#vector _RimColor 1 1 1 1
#float _RimIntensity 0
#float _RimFalloff 2
#blend alpha
#vertex
// Single figures that are also seen up close. They have a second, soft light from _LightDir, fur with strands, and a rim light.
out vec3 position;
out vec3 normal;
out vec3 bindPosition;
out vec3 shade;
out vec2 paletteUv;

void main()
{
    position = ToWorld(aPosition);
    normal = NormalToWorld(aNormal);
    bindPosition = aPosition;
    shade = aColor.rgb;
    paletteUv = aUv;
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec3 position;
in vec3 normal;
in vec3 bindPosition;
in vec3 shade;
in vec2 paletteUv;

float Random(vec2 cell) { return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453); }

// The brightness of the fur: overlapping rows of hanging tufts. They fade out in the distance, where they would flicker.
float FurAt(vec3 point)
{
    vec2 around = vec2(atan(point.x, point.z) * 14.0, point.y * 11.0);
    float row = floor(around.y);
    around.x += Random(vec2(row, 7)) * 5.0;
    float tuft = abs(fract(around.x) - 0.5) * 2.0;
    float depth = fract(around.y + tuft * 0.6);
    float strand = mix(0.78, 1.12, depth) + 0.16 * (Random(vec2(floor(around.x), row)) - 0.5);
    return mix(strand, 0.95, smoothstep(0.25, 0.8, fwidth(point.y) * 11.0));
}

void main()
{
    vec3 outwards = normalize(normal);
    vec3 toCamera = normalize(_CameraPosition.xyz - position);
    float rim = 1.0 - clamp(dot(outwards, toCamera), 0.0, 1.0);

    // Of the 16 colors in the texture, those with the indices 12 and 13 are fur.
    float isFur = step(abs(floor(paletteUv.x * 16.0) - 12.5), 0.6);
    vec3 paint = ToLinear(texture(_MainTex, paletteUv).rgb) * shade * mix(1.0, FurAt(bindPosition), isFur);
    vec3 light = Daylight(outwards) + _AmbientLight.rgb * 0.5 * max(dot(outwards, normalize(_LightDir.xyz)), 0.0);
    vec3 surface = paint * light * mix(_EnvColor.rgb, vec3(1), 0.5) + _AmbientLight.rgb * 0.12 * rim * rim * rim;
    surface += ToLinear(_RimColor.rgb) * _RimIntensity * pow(rim, _RimFalloff);
    pixel = vec4(FinalColor(surface, position), _Alpha);
}
