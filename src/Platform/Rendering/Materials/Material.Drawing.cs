namespace Platform;

public sealed partial class Material
{
    private static Material? s_missing;
    private bool _hasWarned;

    /// <summary>Used by renderers without a material.</summary>
    internal static Material Missing
    {
        get
        {
            if (s_missing == null)
                s_missing = new Material(Shader.Find("Lit")) { Name = "none" };
            return s_missing;
        }
    }

    /// <summary>The only renderer that uses this copy. Null for shared materials.</summary>
    internal Renderer? Owner { get; set; }

    internal int DrawnQueue => RenderQueue >= 0 ? RenderQueue : DrawnShader.Queue;

    /// <summary>The material's shader, or a bright pink one if it is missing or unsupported.</summary>
    internal Shader DrawnShader
    {
        get
        {
            if (Shader != null && Shader.IsSupported)
                return Shader;

            if (!_hasWarned)
            {
                _hasWarned = true;
                GameConsole.Warn($"Material {Name} has no usable shader.");
            }

            return Shader.Find("Error")!;
        }
    }
}
