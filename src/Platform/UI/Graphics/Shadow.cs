namespace Platform;

/// <summary>Draws a copy of the graphic behind it, with an offset and in another color.</summary>
public class Shadow : MeshEffect
{
    [Saved]
    public Color EffectColor
    {
        get;
        set => SetField(ref field, value);
    }
        = new(0, 0, 0, 0.5f);

    /// <summary>In layout units; right and up are positive.</summary>
    [Saved]
    public Vector2 EffectDistance
    {
        get;
        set => SetField(ref field, value);
    }
        = new(1, -1);

    /// <summary>Whether the graphic's transparency also applies to the shadow.</summary>
    [Saved]
    public bool UseGraphicAlpha
    {
        get;
        set => SetField(ref field, value);
    }
        = true;

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (IsActive())
            AddCopies(mesh, [EffectDistance]);
    }

    /// <summary>Adds a colored copy behind the triangles for each offset.</summary>
    private protected void AddCopies(UIMeshBuilder mesh, ReadOnlySpan<Vector2> offsets)
    {
        var vertexCount = mesh.VertexCount;
        Color32 color = EffectColor;

        // Later triangles are drawn on top, so the first copies become the shadow.
        mesh.AppendCopies(offsets.Length);
        var vertices = mesh.Vertices;
        for (var copy = 0; copy < offsets.Length; copy++)
        {
            var distance = new Vector3(RoundToPixels(offsets[copy]), 0);
            foreach (ref var vertex in vertices.Slice(copy * vertexCount, vertexCount))
            {
                vertex.position += distance;
                vertex.color = UseGraphicAlpha ? color with { a = (byte)(color.a * vertex.color.a / 255) } : color;
            }
        }
    }

    /// <summary>Rounds to whole pixels, but not down to zero, so edges are sharp at every window size.</summary>
    private Vector2 RoundToPixels(Vector2 offset)
    {
        var scale = Graphic is Graphic graphic ? graphic.PixelsPerUnit : 1;
        return new Vector2(RoundToPixels(offset.X * scale), RoundToPixels(offset.Y * scale)) / scale;
    }

    private static float RoundToPixels(float offset) =>
        offset == 0 ? 0 : MathF.CopySign(Math.Max(1, MathF.Round(MathF.Abs(offset))), offset);

    private void SetField<T>(ref T field, T value)
    {
        if (TrySetField(ref field, value))
            MarkVerticesDirty();
    }
}
