namespace Platform;

/// <summary>The programs of one shader pass. Each is compiled on first use.</summary>
internal sealed class GlPass(GlTrash trash) : IDisposable
{
    /// <summary>Number of combinations of <see cref="ShaderVariant"/>.</summary>
    private const int Variants = 16;

    /// <summary>Indexed by <see cref="ShaderVariant"/>.</summary>
    public GlProgram?[] Programs { get; } = new GlProgram?[Variants];

    /// <summary>Whether a program was compiled already, so that its errors are logged only once.</summary>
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
