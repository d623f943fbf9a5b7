namespace Platform;

public sealed partial class Material
{
    private static Material? s_missing;
    private bool _isFaultTold;

    /// <summary>Stands in for no material.</summary>
    internal static Material Missing
    {
        get
        {
            if (s_missing == null)
                s_missing = new Material(Shader.Find("Lit")) { Name = "none" };
            return s_missing;
        }
    }

    /// <summary>The renderer that has the material to itself, or none.</summary>
    internal Renderer? Owner { get; set; }

    internal int DrawnQueue => RenderQueue >= 0 ? RenderQueue : DrawnShader.Queue;

    /// <summary>The material's shader, or a glaring one in place of none.</summary>
    internal Shader DrawnShader
    {
        get
        {
            if (Shader != null && Shader.IsSupported)
                return Shader;

            if (!_isFaultTold)
            {
                _isFaultTold = true;
                GameConsole.Warn($"Material {Name} has no usable shader.");
            }

            return Shader.Find("Error")!;
        }
    }
}
