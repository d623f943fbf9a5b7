namespace Platform;

/// <summary>Many figures of one mesh that are drawn in one go; reused from frame to frame.</summary>
internal sealed class InstancedDraw
{
    private Matrix4x4[] _matrices = [];
    private int _count;

    public Mesh? Mesh { get; private set; }

    public Material? Material { get; private set; }

    public PropertyBlock? Block { get; private set; }

    public int Layer { get; private set; }

    public ReadOnlySpan<Matrix4x4> Matrices => _matrices.AsSpan(0, _count);

    public void Set(Mesh mesh, Material? material, ReadOnlySpan<Matrix4x4> matrices, PropertyBlock? block, int layer)
    {
        (Mesh, Material, Block, Layer) = (mesh, material, block, layer);
        if (_matrices.Length < matrices.Length)
            _matrices = new Matrix4x4[matrices.Length];
        matrices.CopyTo(_matrices);
        _count = matrices.Length;
    }

    /// <summary>Keeps the memory only.</summary>
    public void Clear() => (Mesh, Material, Block) = (null, null, null);
}
