/// <summary>Draws an image in half or a quarter of its rectangle, and mirrors it to fill the rest.</summary>
public sealed class UIImageMirror : MeshEffect
{
    private const int AxisX = 0;
    private const int AxisY = 1;

    public MirrorDir Direction;

    public override void ModifyMesh(VertexHelper vh)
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
                Shrink(vh, graphic.GetPixelAdjustedRect());
                MirrorSliced(vh);
                return;
            }
        }

        Shrink(vh, graphic.GetPixelAdjustedRect());
        MirrorSimple(vh);
    }

    private void Shrink(VertexHelper vh, Rect rect)
    {
        foreach (ref var vertex in vh.Vertices)
        {
            if (Direction != MirrorDir.Vertical)
                vertex.position.X = (vertex.position.X + rect.x) / 2;
            if (Direction != MirrorDir.Horizontal)
                vertex.position.Y = (vertex.position.Y + rect.y) / 2;
        }
    }

    /// <summary>Adds the mirrored quads, which share vertices with the original one.</summary>
    private void MirrorSimple(VertexHelper vh)
    {
        if (vh.VertexCount < 4)
            return;

        if (Direction == MirrorDir.Vertical)
        {
            AddMirrored(vh, 0, AxisY);
            AddMirrored(vh, 3, AxisY);
            vh.AddTriangle(2, 1, 4);
            vh.AddTriangle(2, 4, 5);
            return;
        }

        AddMirrored(vh, 0, AxisX);
        AddMirrored(vh, 1, AxisX);
        vh.AddTriangle(2, 4, 3);
        vh.AddTriangle(2, 5, 4);
        if (Direction == MirrorDir.Horizontal)
            return;

        AddMirrored(vh, 0, AxisY);
        AddMirrored(vh, 3, AxisY);
        AddMirrored(vh, 4, AxisY);
        vh.AddTriangle(7, 1, 6);
        vh.AddTriangle(7, 2, 1);
        vh.AddTriangle(7, 5, 2);
        vh.AddTriangle(7, 8, 5);
    }

    private void MirrorSliced(VertexHelper vh)
    {
        if (Direction != MirrorDir.Vertical)
            MirrorQuads(vh, AxisX);
        if (Direction != MirrorDir.Horizontal)
            MirrorQuads(vh, AxisY);
    }

    private void MirrorQuads(VertexHelper vh, int axis)
    {
        var count = vh.VertexCount;
        for (var first = 0; first + 3 < count; first += 4)
        {
            var copy = vh.VertexCount;
            for (var i = 0; i < 4; i++)
                AddMirrored(vh, first + i, axis);
            vh.AddTriangle(copy, copy + 2, copy + 1);
            vh.AddTriangle(copy, copy + 2, copy + 3);
        }
    }

    private void AddMirrored(VertexHelper vh, int index, int axis)
    {
        var vertex = vh.GetVertex(index);
        vertex.position[axis] = 2 * UIRect.Rect.Center[axis] - vertex.position[axis];
        vh.AddVertex(vertex);
    }
}

/// <summary>The part of the image that a <see cref="UIImageMirror"/> draws and then mirrors.</summary>
public enum MirrorDir
{
    /// <summary>The left half.</summary>
    Horizontal,

    /// <summary>The lower half.</summary>
    Vertical,

    /// <summary>The lower left quarter.</summary>
    Quarter,
}
