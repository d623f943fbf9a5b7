// The ground layers in fragment shaders. Corner.glsl sets the inputs.
in vec2 spot;
in vec2 square;
in vec3 shade;
in vec2 patches;
in float seen;
flat in vec4 numbers;
flat in float detail;
flat in float margin;

vec3 GroundOf(int kind) { return textureLod(_MainTex, FindTuft(kind, spot, patches.x, margin), detail).rgb; }

// The opacity of a layer, interpolated between the corners of the square: 1 at corners that it covers, 0 at the others.
float CoverOf(int number, float ragged)
{
    int corners = number & 31;
    if (corners >= 15)
        return 1.0;
    vec4 own = vec4(corners & 1, corners >> 1 & 1, corners >> 2 & 1, corners >> 3 & 1);
    vec2 side = mix(own.xz, own.yw, square.x);
    float cover = mix(side.x, side.y, square.y);
    return cover + ragged * cover * (1.0 - cover) * 4.0;
}
