#queue 2390
#blend alpha
#cull none
#depthWrite off
#detail 200
#vertex
// The shadow of a figure in the sun: a soft stroke that starts at its feet.
out vec2 position;
out float visibility;

void main()
{
    vec3 foot = ToWorld(vec3(0, aPosition.y, 0));
    float size = length(WorldMatrix()[0].xyz);
    vec2 offset = -_SunDirection.xz / max(_SunDirection.y, 0.6) * 1.5 + vec2(0.0001, 0);
    vec2 along = normalize(offset);
    vec2 side = vec2(-along.y, along.x);
    float shadowLength = length(offset) + 0.6;
    position = aPosition.xz;
    foot.xz += (side * position.x * 0.38 + along * ((position.y * 0.5 + 0.5) * shadowLength - 0.3)) * size;
    visibility = FogVisibility(foot);
    gl_Position = _ViewProjection * vec4(foot, 1);
}
#fragment
in vec2 position;
in float visibility;

void main()
{
    float edge = 1.0 - smoothstep(0.35, 1.0, length(position));
    pixel = vec4(0.04, 0.06, 0.15, edge * (0.5 - 0.18 * position.y) * visibility);
}
#detail 100
#vertex
// The simple version: a dark spot below the figure.
out vec2 position;
out float visibility;

void main()
{
    position = aPosition.xz;
    visibility = FogVisibility(ToWorld(aPosition));
    gl_Position = ToClipSpace(aPosition * vec3(0.45, 1, 0.45));
}
#fragment
in vec2 position;
in float visibility;

void main() { pixel = vec4(0.04, 0.06, 0.15, 0.45 * (1.0 - smoothstep(0.3, 1.0, length(position))) * visibility); }
