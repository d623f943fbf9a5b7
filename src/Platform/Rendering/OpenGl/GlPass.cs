namespace Platform;

/// <summary>The programs of one shader pass, each made at its first use.</summary>
internal sealed class GlPass(GlTrash trash) : IDisposable
{
    /// <summary>One for each <see cref="ShaderVariant"/>.</summary>
    public GlProgram?[] Programs { get; } = new GlProgram?[4];

    /// <summary>Whether making the program was tried; a wrong shader is told of once.</summary>
    public bool[] IsTried { get; } = new bool[4];

    public bool IsOf(GlTrash other) => trash == other;

    public void Dispose()
    {
        foreach (var program in Programs)
            program?.Dispose();
        Array.Clear(Programs);
        Array.Clear(IsTried);
    }
}
