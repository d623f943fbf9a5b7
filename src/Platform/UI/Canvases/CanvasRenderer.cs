namespace Platform;

/// <summary>Draws a mesh of one's own on the screen, each of its parts with a material.</summary>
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

    public void SetMaterial(Material? material, int part = 0)
    {
        MaterialCount = Math.Max(MaterialCount, part + 1);
        _materials[part] = material;
        ShowMaterials();
    }

    /// <summary>Takes over the mesh as it is now, in the element's own space; call it again after a change.</summary>
    public void SetMesh(Mesh? mesh)
    {
        Shapes.Clear();
        for (var part = 0; mesh != null && part < mesh.PartCount; part++)
        {
            var (first, count) = mesh.GetPart(part);
            Shapes.Add(Copy(mesh, mesh.Triangles.Slice(first, count)));
        }

        ShowMaterials();
        UiSystem.MarkTreeChanged(Transform);
    }

    private void ShowMaterials()
    {
        for (var part = 0; part < Shapes.Count; part++)
            Shapes[part].Material = part < _materials.Count ? _materials[part] : null;
        MarkShapeChanged();
    }

    /// <summary>Copies a part's triangles with the vertices that they span.</summary>
    private static CanvasShape Copy(Mesh mesh, ReadOnlySpan<int> triangles)
    {
        var (lowest, highest) = (int.MaxValue, -1);
        foreach (var index in triangles)
            (lowest, highest) = (Math.Min(lowest, index), Math.Max(highest, index));

        var shape = new CanvasShape();
        shape.Resize(Math.Max(0, highest - lowest + 1), triangles.Length);
        for (var i = 0; i < triangles.Length; i++)
            shape.Indices[i] = triangles[i] - lowest;

        var uvs = mesh.Uvs(0);
        var colors = mesh.Colors;
        for (var i = 0; i < shape.VertexCount; i++)
        {
            var source = lowest + i;
            var color = source < colors.Length ? colors[source] : Vector4.One;
            shape.Vertices[i] = new CanvasVertex
            {
                Position = mesh.Vertices[source],
                Uv = source < uvs.Length ? uvs[source] : default,
                Color = new Color(color.X, color.Y, color.Z, color.W),
            };
        }

        return shape;
    }
}
