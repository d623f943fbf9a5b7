#name Figure
#queue 2400
#texture _MainTex
#texture _Frames
#float _Armies 1
#vector _EnvColor 1 1 1 1
#instanced float _TexIndex 0
#instanced float _StartIndex 0
#instanced float _Frame 1
#instanced float _FPS 24
#instanced float _InitTime 0
#instanced float _IsLoop 1
#instanced float _Speed 1
#instanced float _Alpha 1
#instanced float _NoDNFlag 1
#instanced vector _StartVec 0 0 0 0
#instanced vector _StepVec 0 0 0 0
#blend alpha
#vertex
// Animates figures on the GPU. Each row of _Frames is a frame of a clip, with two texels per vertex: the high bytes of its position and
// half of its normal, then the low bytes and the other half. Lighting is calculated per vertex, since each interpolated value is expensive
// for small triangles.
out vec4 tint;

vec3 position = vec3(0);
vec3 normal = vec3(0);

vec3 ToDirection(vec2 encoded)
{
    vec3 direction = vec3(encoded.x, 1.0 - abs(encoded.x) - abs(encoded.y), encoded.y);
    float below = max(-direction.y, 0.0);
    direction.xz -= vec2(direction.x < 0.0 ? -below : below, direction.z < 0.0 ? -below : below);
    return direction;
}

void AddFrame(float frame, float weight)
{
    ivec2 texel = ivec2(gl_VertexID * 2, int(_StartIndex + frame + 0.5));
    vec4 high = texelFetch(_Frames, texel, 0) * 255.0;
    vec4 low = texelFetch(_Frames, texel + ivec2(1, 0), 0) * 255.0;
    position += weight * (_StartVec.xyz + _StepVec.xyz * (high.xyz * 256.0 + low.xyz));
    normal += weight * ToDirection((vec2(high.w, low.w) - 128.0) / 127.0);
}

void main()
{
    float time = max(_Time.y - _InitTime, 0.0) * _Speed * _FPS;
    time = _IsLoop > 0.5 ? mod(time, _Frame) : min(time, _Frame - 1.0);
    float frame = floor(time);
    AddFrame(frame, 1.0 - fract(time));
    AddFrame(frame + 1.0 < _Frame ? frame + 1.0 : _IsLoop > 0.5 ? 0.0 : frame, fract(time));

    position = ToWorld(position);
    normal = normalize(NormalToWorld(normal));

    // At night, figures on the map darken only half as much as the land so that they stay visible.
    vec3 day = mix(_EnvColor.rgb, vec3(1), 0.5 * _NoDNFlag);
    vec3 light = _AmbientLight.rgb * (0.8 + 0.2 * normal.y) + _SunLight.rgb * max(dot(normal, _SunDirection.xyz) * 0.8 + 0.2, 0.0);
    vec3 paint = textureLod(_MainTex, vec2(aUv.x, aUv.y + _TexIndex / _Armies), 0.0).rgb;
    tint = vec4(FinalColor(ToLinear(paint) * light * day * aColor.rgb, position), _Alpha);
    gl_Position = _ViewProjection * vec4(position, 1);
}
#fragment
in vec4 tint;

void main() { pixel = tint; }
