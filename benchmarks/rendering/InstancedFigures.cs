/*
 * Prepares the mesh, material, transforms and per-instance values that the renderer needs to draw
 * a batch of small quads. The shader source and the property block are generated from the same
 * name lists, so a name added there is declared, filled and, for floats, summed in the shader.
 * BareGl reads the mesh and the transforms from here too.
 */
namespace Bench;

/// <summary>Instanced figures with eleven animation values each.</summary>
/// <remarks>Only the first one is on screen: it keeps the batch from being culled, and the others cost no fill rate.</remarks>
internal sealed class InstancedFigures
{
    public static readonly string[] FloatNames =
        ["_TexIndex", "_StartIndex", "_Frame", "_FPS", "_InitTime", "_IsLoop", "_Speed", "_Alpha", "_NoDNFlag"];

    public static readonly string[] VectorNames = ["_StartVec", "_StepVec"];

    private readonly Matrix4x4[] _transforms;

    public InstancedFigures(int count)
    {
        _transforms = new Matrix4x4[count];
        // Figure 0 stands at the origin. The others form rows of 40 beyond x = 1000: figure 41 is
        // at (1001, 1).
        for (var i = 0; i < count; i++)
            _transforms[i] = Matrix4x4.CreateTranslation(i == 0 ? 0 : 1000 + i % 40, i / 40, 0);

        Mesh.SetVertices([new(-0.4f, -0.4f, 0), new(-0.4f, 0.4f, 0), new(0.4f, 0.4f, 0), new(0.4f, -0.4f, 0)]);
        Mesh.SetTriangles([0, 1, 2, 0, 2, 3]);

        // One entry per figure, as in the transforms. The same array serves all nine names.
        var floats = new float[count];
        Array.Fill(floats, 0.5f);
        foreach (var name in FloatNames)
            Values.SetFloats(Shader.PropertyId(name), floats);
        // Zero vectors leave the vertices in place, but the shader still has to read and add them.
        var vectors = new Vector4[count];
        foreach (var name in VectorNames)
            Values.SetVectors(Shader.PropertyId(name), vectors);
        Material = new Material(new Shader("figure", ShaderSource));
    }

    public Mesh Mesh { get; } = new();

    public Material Material { get; }

    public PropertyBlock Values { get; } = new();

    public ReadOnlySpan<Matrix4x4> Transforms => _transforms;

    /// <summary>
    /// Starts with one declaration line per name, such as "#instanced float _Speed". The shade adds
    /// up the floats so that none of them goes unused.
    /// </summary>
    private static string ShaderSource =>
        string.Concat(FloatNames.Select(name => $"#instanced float {name}\n"))
        + string.Concat(VectorNames.Select(name => $"#instanced vector {name}\n"))
        + $$"""
            #vertex
            flat out float shade;
            void main()
            {
                shade = {{string.Join(" + ", FloatNames)}};
                gl_Position = ToClipSpace(aPosition + _StartVec.xyz + _StepVec.xyz * _Frame);
            }
            #fragment
            flat in float shade;
            void main() { pixel = vec4(shade); }
            """;
}
