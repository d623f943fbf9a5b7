namespace Platform;

/// <summary>Draws a custom mesh in the UI, with one material per submesh.</summary>
public sealed class CanvasRenderer : CanvasItem
{
    private readonly List<Material?> _materials = [];

    public int MaterialCount
    {
        get => _materials.Count;
        set
        {
            while (_materials.Count > value)
                _materials.RemoveAt(_materials.Count - 1);
            while (_materials.Count < value)
                _materials.Add(null);
        }
    }

    public void SetMaterial(Material? material, int submesh = 0)
    {
        MaterialCount = Math.Max(MaterialCount, submesh + 1);
        _materials[submesh] = material;
        UpdateMaterials();
    }

    /// <summary>Sets the mesh to draw, in the element's local space. It is copied, so call this again after changing it.</summary>
    public void SetMesh(Mesh? mesh)
    {
        var count = mesh == null || !mesh.HasValidIndices ? 0 : mesh.SubmeshCount;
        if (Shapes.Count != count)
            UISystem.MarkTreeChanged(Transform);
        if (Shapes.Count > count)
            Shapes.RemoveRange(count, Shapes.Count - count);

        for (var submesh = 0; submesh < count; submesh++)
        {
            if (submesh == Shapes.Count)
                Shapes.Add(new CanvasShape());
            var (first, length) = mesh!.GetSubmesh(submesh);
            CopyTriangles(mesh, mesh.Triangles.Slice(first, length), Shapes[submesh]);
        }

        UpdateMaterials();
    }

    private void UpdateMaterials()
    {
        for (var submesh = 0; submesh < Shapes.Count; submesh++)
            Shapes[submesh].Material = submesh < _materials.Count ? _materials[submesh] : null;
        MarkShapeChanged();
    }

    /// <summary>Copies the triangles of a submesh and the range of vertices that they use.</summary>
    private static void CopyTriangles(Mesh mesh, ReadOnlySpan<int> triangles, CanvasShape shape)
    {
        var (lowest, highest) = (int.MaxValue, -1);
        foreach (var index in triangles)
            (lowest, highest) = (Math.Min(lowest, index), Math.Max(highest, index));

        var hasExtras = !mesh.Normals.IsEmpty || !mesh.Tangents.IsEmpty
            || !mesh.GetUvs(1).IsEmpty || !mesh.GetUvs(2).IsEmpty || !mesh.GetUvs(3).IsEmpty;
        shape.Resize(Math.Max(0, highest - lowest + 1), triangles.Length, hasExtras);
        for (var i = 0; i < triangles.Length; i++)
            shape.Indices[i] = triangles[i] - lowest;

        for (var i = 0; i < shape.VertexCount; i++)
        {
            var source = lowest + i;
            var color = mesh.Colors.GetValueOrDefault(source, Vector4.One);
            shape.Vertices[i] = new CanvasVertex
            {
                Position = mesh.Vertices[source],
                Uv = mesh.GetUvs(0).GetValueOrDefault(source, default),
                Color = new Color(color.X, color.Y, color.Z, color.W),
            };
        }

        for (var i = 0; i < shape.ExtraAttributes.Length; i++)
        {
            var source = lowest + i;
            shape.ExtraAttributes[i] = new ExtraVertexAttributes
            {
                Normal = mesh.Normals.GetValueOrDefault(source, ExtraVertexAttributes.Default.Normal),
                Tangent = mesh.Tangents.GetValueOrDefault(source, ExtraVertexAttributes.Default.Tangent),
                Uv1 = mesh.GetUvs(1).GetValueOrDefault(source, default),
                Uv2 = mesh.GetUvs(2).GetValueOrDefault(source, default),
                Uv3 = mesh.GetUvs(3).GetValueOrDefault(source, default),
            };
        }
    }
}
