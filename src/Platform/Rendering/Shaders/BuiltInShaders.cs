/*
 * Holds shader texts in the directive format that ShaderFile parses. Shader.Find looks a name up
 * in Sources and wraps the text in a Shader, which parses it when its passes or properties are
 * first needed. Related shaders share one body and differ in the directives put ahead of it, which
 * have to come before #fragment because a pass takes over its blend, cull and depth settings
 * there. Sky brings its own vertex program; the others rely on the default one.
 */
namespace Platform;

/// <summary>Source code of the built-in shaders, by name.</summary>
internal static class BuiltInShaders
{
    /// <summary>
    /// Texture, material color and vertex color are multiplied, and a texture or color left unset
    /// counts as white, so it changes nothing. Light and fog affect only rgb; alpha passes through
    /// for the transparent variant to blend with.
    /// </summary>
    private const string LitCode = """
        #texture _MainTex
        #vector _Color 1 1 1 1
        #fragment
        void main()
        {
            vec4 surface = texture(_MainTex, uv) * _Color * color;
            pixel = vec4(FinalColor(ToLinear(surface.rgb) * LightAt(uv1, normalize(normal)), worldPosition), surface.a);
        }
        """;

    /// <summary>
    /// Visibility 1 keeps the surface's color and 0 leaves pure fog color. Alpha stays as it is in
    /// both cases.
    /// </summary>
    private const string UnlitCode = """
        #texture _MainTex
        #vector _Color 1 1 1 1
        #fragment
        void main()
        {
            vec4 surface = texture(_MainTex, uv) * _Color * color;
            pixel = vec4(mix(_FogColor.rgb, surface.rgb, FogVisibility(worldPosition)), surface.a);
        }
        """;

    /// <summary>The limits from _MinX to _MaxY are in world space. Masks of the UI set them to clip effects.</summary>
    private const string ParticleCode = """
        #texture _MainTex
        #vector _TintColor 1 1 1 1
        #float _MinX -1000000
        #float _MinY -1000000
        #float _MaxX 1000000
        #float _MaxY 1000000
        #fragment
        void main()
        {
            if (any(lessThan(worldPosition.xy, vec2(_MinX, _MinY))) || any(greaterThan(worldPosition.xy, vec2(_MaxX, _MaxY))))
                discard;
            vec4 surface = texture(_MainTex, uv) * _TintColor * color;
            pixel = vec4(surface.rgb, surface.a * FogVisibility(worldPosition));
        }
        """;

    /// <summary>
    /// The blank line at the end gives the text a final line break. Without it, the body's first
    /// directive would join "#depthWrite off" on one line and parsing would fail.
    /// </summary>
    private const string TransparentDirectives = """
        #queue 3000
        #blend alpha
        #depthWrite off

        """;

    /// <summary>
    /// Depth is neither tested nor written, so what is drawn later covers what came before. The
    /// closing blank line is needed here too.
    /// </summary>
    private const string UIDirectives = """
        #blend alpha
        #cull none
        #depthTest always
        #depthWrite off

        """;

    /// <summary>
    /// Names are case-sensitive. Sky draws at the far plane's depth, so it needs lessOrEqual to
    /// pass where the depth buffer still holds that value, and queue 2500 puts it before the
    /// transparent shaders at 3000. Its color runs from _HorizonColor at height 0 and below to
    /// _Color from 0.45 up; at 0.225 the two mix evenly.
    /// </summary>
    public static IReadOnlyDictionary<string, string> Sources { get; } = new Dictionary<string, string>
    {
        ["Lit"] = LitCode,
        ["Lit/Transparent"] = TransparentDirectives + LitCode,
        ["Unlit"] = UnlitCode,
        ["Unlit/Transparent"] = TransparentDirectives + UnlitCode,
        ["Line"] = TransparentDirectives + "#cull none\n" + UnlitCode,

        ["Particles/Blended"] = TransparentDirectives + "#cull none\n" + ParticleCode,
        ["Particles/Glowing"] = "#queue 3000\n#blend add\n#depthWrite off\n#cull none\n" + ParticleCode,

        ["Sky"] = """
            #queue 2500
            #vector _Color 0.45 0.62 0.85 1
            #vector _HorizonColor 0.83 0.88 0.92 1
            #cull none
            #depthTest lessOrEqual
            #depthWrite off
            #vertex
            out vec3 direction;
            void main()
            {
                vec4 far = _InverseViewProjection * vec4(aPosition.xy, 1, 1);
                direction = far.xyz / far.w - _CameraPosition.xyz;
                gl_Position = vec4(aPosition.xy, 1, 1);
            }
            #fragment
            in vec3 direction;
            void main() { pixel = mix(_HorizonColor, _Color, smoothstep(0.0, 0.45, normalize(direction).y)); }
            """,

        ["Copy"] = """
            #texture _MainTex
            #cull none
            #depthTest always
            #depthWrite off
            #fragment
            void main() { pixel = texture(_MainTex, uv); }
            """,

        ["UI/Default"] = UIDirectives + """
            #queue 3000
            #texture _MainTex
            #vector _Color 1 1 1 1
            #fragment
            void main() { pixel = texture(_MainTex, uv) * color * _Color; }
            """,

        ["Error"] = """
            #fragment
            void main() { pixel = vec4(1, 0, 1, 1); }
            """,
    };
}
