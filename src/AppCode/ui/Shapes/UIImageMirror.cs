/// <summary>Draws an image in half or a quarter of its rectangle, and mirrors it to fill the rest.</summary>
public sealed class UIImageMirror : MeshEffect
{
    private const int AxisX = 0;
    private const int AxisY = 1;

    public MirrorDir Direction;

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        var graphic = Graphic;
        var size = UIRect.Rect.Size;
        if (!IsActive() || graphic == null || size.X <= 0 || size.Y <= 0)
            return;

        if (graphic is Image image && image.Type != ImageType.Simple)
        {
            if (image.Type != ImageType.Sliced)
                return;

            if (image.HasBorder)
            {
                ShrinkMesh(mesh, graphic.GetPixelAdjustedRect());
                MirrorSlicedImage(mesh);
                return;
            }
        }

        ShrinkMesh(mesh, graphic.GetPixelAdjustedRect());
        MirrorSimpleImage(mesh);
    }

    private void ShrinkMesh(UIMeshBuilder mesh, Rect rect)
    {
        foreach (ref var vertex in mesh.Vertices)
        {
            if (Direction != MirrorDir.Vertical)
                vertex.position.X = (vertex.position.X + rect.x) / 2;
            if (Direction != MirrorDir.Horizontal)
                vertex.position.Y = (vertex.position.Y + rect.y) / 2;
        }
    }

    /// <summary>Adds the mirrored quads, which share vertices with the original one.</summary>
    private void MirrorSimpleImage(UIMeshBuilder mesh)
    {
        if (mesh.VertexCount < 4)
            return;

        if (Direction == MirrorDir.Vertical)
        {
            AddMirroredVertex(mesh, 0, AxisY);
            AddMirroredVertex(mesh, 3, AxisY);
            mesh.AddTriangle(2, 1, 4);
            mesh.AddTriangle(2, 4, 5);
            return;
        }

        AddMirroredVertex(mesh, 0, AxisX);
        AddMirroredVertex(mesh, 1, AxisX);
        mesh.AddTriangle(2, 4, 3);
        mesh.AddTriangle(2, 5, 4);
        if (Direction == MirrorDir.Horizontal)
            return;

        AddMirroredVertex(mesh, 0, AxisY);
        AddMirroredVertex(mesh, 3, AxisY);
        AddMirroredVertex(mesh, 4, AxisY);
        mesh.AddTriangle(7, 1, 6);
        mesh.AddTriangle(7, 2, 1);
        mesh.AddTriangle(7, 5, 2);
        mesh.AddTriangle(7, 8, 5);
    }

    private void MirrorSlicedImage(UIMeshBuilder mesh)
    {
        if (Direction != MirrorDir.Vertical)
            MirrorQuads(mesh, AxisX);
        if (Direction != MirrorDir.Horizontal)
            MirrorQuads(mesh, AxisY);
    }

    private void MirrorQuads(UIMeshBuilder mesh, int axis)
    {
        var count = mesh.VertexCount;
        for (var first = 0; first + 3 < count; first += 4)
        {
            var copy = mesh.VertexCount;
            for (var i = 0; i < 4; i++)
                AddMirroredVertex(mesh, first + i, axis);
            mesh.AddTriangle(copy, copy + 2, copy + 1);
            mesh.AddTriangle(copy, copy + 2, copy + 3);
        }
    }

    private void AddMirroredVertex(UIMeshBuilder mesh, int vertexIndex, int axis)
    {
        var vertex = mesh.GetVertex(vertexIndex);
        vertex.position[axis] = 2 * UIRect.Rect.Center[axis] - vertex.position[axis];
        mesh.AddVertex(vertex);
    }
}

/// <summary>The part of the rectangle into which a <see cref="UIImageMirror"/> draws the image before mirroring it.</summary>
public enum MirrorDir
{
    /// <summary>The left half.</summary>
    Horizontal,

    /// <summary>The lower half.</summary>
    Vertical,

    /// <summary>The lower left quarter.</summary>
    Quarter,
}
