namespace Platform;

/// <summary>The programs of one shader pass, each made at its first use.</summary>
internal sealed class GlPass(GlTrash trash) : IDisposable
{
    /// <summary>All that <see cref="ShaderVariant"/> can name.</summary>
    private const int Variants = 16;

    /// <summary>One for each variant.</summary>
    public GlProgram?[] Programs { get; } = new GlProgram?[Variants];

    /// <summary>Whether making the program was tried; a wrong shader is told of once.</summary>
    public bool[] IsTried { get; } = new bool[Variants];

    public bool IsOf(GlTrash other) => trash == other;

    public void Dispose()
    {
        foreach (var program in Programs)
            program?.Dispose();
        Array.Clear(Programs);
        Array.Clear(IsTried);
    }
}
