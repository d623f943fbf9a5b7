namespace Platform;

/// <summary>An instanced draw of one mesh. Reused between frames.</summary>
internal sealed class InstancedDraw
{
    private Matrix4x4[] _matrices = [];
    private int _instanceCount;

    public Mesh? Mesh { get; private set; }

    public Material? Material { get; private set; }

    public PropertyBlock? PropertyOverrides { get; private set; }

    public int Layer { get; private set; }

    public ReadOnlySpan<Matrix4x4> Matrices => _matrices.AsSpan(0, _instanceCount);

    public void Set(Mesh mesh, Material? material, ReadOnlySpan<Matrix4x4> matrices, PropertyBlock? propertyOverrides, int layer)
    {
        (Mesh, Material, PropertyOverrides, Layer) = (mesh, material, propertyOverrides, layer);
        if (_matrices.Length < matrices.Length)
            _matrices = new Matrix4x4[matrices.Length];
        matrices.CopyTo(_matrices);
        _instanceCount = matrices.Length;
    }

    /// <summary>Releases everything except the array of matrices, which is reused.</summary>
    public void Clear() => (Mesh, Material, PropertyOverrides) = (null, null, null);

    /// <summary>
    /// Whether any instance may be in view. Tests each instance instead of a box around all of them, since hidden instances are parked far
    /// away, and some positions may be invalid.
    /// </summary>
    public bool IsVisible(in Frustum frustum)
    {
        var bounds = Mesh!.Bounds;
        // Vertex shaders may stretch an instance to twice its size.
        var radius = 2 * (bounds.Center.Length() + bounds.Extents.Length());
        foreach (ref readonly var matrix in Matrices)
        {
            var size = Vector3.Abs(matrix.X.AsVector3()) + Vector3.Abs(matrix.Y.AsVector3()) + Vector3.Abs(matrix.Z.AsVector3());
            if (frustum.Intersects(new Bounds(matrix.Translation, size * radius)))
                return true;
        }

        return false;
    }
}
