namespace Platform;

/// <summary>Draws the graphic once more behind itself, moved and in another colour.</summary>
public class Shadow : MeshEffect
{
    [Saved]
    public Color EffectColor
    {
        get;
        set => Set(ref field, value);
    }
        = new(0, 0, 0, 0.5f);

    /// <summary>In units of the layout; right and up are positive.</summary>
    [Saved]
    public Vector2 EffectDistance
    {
        get;
        set => Set(ref field, value);
    }
        = new(1, -1);

    /// <summary>Whether the shadow fades with the graphic.</summary>
    [Saved]
    public bool UseGraphicAlpha
    {
        get;
        set => Set(ref field, value);
    }
        = true;

    public override void ModifyMesh(VertexHelper vh)
    {
        if (IsActive())
            AddCopies(vh, [EffectDistance]);
    }

    /// <summary>Puts a coloured copy of the triangles behind them for each distance.</summary>
    private protected void AddCopies(VertexHelper vh, ReadOnlySpan<Vector2> distances)
    {
        var vertexCount = vh.VertexCount;
        Color32 color = EffectColor;

        // What is drawn last is on top, so the first copies become the shadow.
        vh.Repeat(distances.Length);
        var vertices = vh.Vertices;
        for (var copy = 0; copy < distances.Length; copy++)
        {
            var distance = new Vector3(ToPixels(distances[copy]), 0);
            foreach (ref var vertex in vertices.Slice(copy * vertexCount, vertexCount))
            {
                vertex.position += distance;
                vertex.color = UseGraphicAlpha ? color with { a = (byte)(color.a * vertex.color.a / 255) } : color;
            }
        }
    }

    /// <summary>Whole pixels, one at least, keep the edges sharp at every size of the window.</summary>
    private Vector2 ToPixels(Vector2 distance)
    {
        var scale = Graphic is Graphic graphic ? graphic.PixelsPerUnit : 1;
        return new Vector2(ToPixels(distance.X * scale), ToPixels(distance.Y * scale)) / scale;
    }

    private static float ToPixels(float distance) =>
        distance == 0 ? 0 : MathF.CopySign(Math.Max(1, MathF.Round(MathF.Abs(distance))), distance);

    private void Set<T>(ref T field, T value)
    {
        if (TrySet(ref field, value))
            MarkVerticesDirty();
    }
}
