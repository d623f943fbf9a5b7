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

    /// <summary>The box in the world that holds all figures.</summary>
    public Bounds Bounds { get; private set; }

    public ReadOnlySpan<Matrix4x4> Matrices => _matrices.AsSpan(0, _count);

    public void Set(Mesh mesh, Material? material, ReadOnlySpan<Matrix4x4> matrices, PropertyBlock? block, int layer)
    {
        (Mesh, Material, Block, Layer) = (mesh, material, block, layer);
        if (_matrices.Length < matrices.Length)
            _matrices = new Matrix4x4[matrices.Length];
        matrices.CopyTo(_matrices);
        _count = matrices.Length;
        Bounds = FindBounds(mesh.Bounds, matrices);
    }

    /// <summary>Keeps the memory only.</summary>
    public void Clear() => (Mesh, Material, Block) = (null, null, null);

    private static Bounds FindBounds(in Bounds body, ReadOnlySpan<Matrix4x4> matrices)
    {
        var (min, max, size) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity), Vector3.Zero);
        foreach (ref readonly var matrix in matrices)
        {
            (min, max) = (Vector3.Min(min, matrix.Translation), Vector3.Max(max, matrix.Translation));
            size = Vector3.Max(size, Vector3.Abs(matrix.X.AsVector3()) + Vector3.Abs(matrix.Y.AsVector3()) + Vector3.Abs(matrix.Z.AsVector3()));
        }

        // Shaders that move the corners may let a figure stretch to twice its size.
        var reach = size * 2 * (body.Center.Length() + body.Extents.Length());
        return Bounds.Between(min - reach, max + reach);
    }
}
