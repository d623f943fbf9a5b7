using GameEngine.Utils;

/// <summary>Crops an image to a circle around its pivot.</summary>
public sealed class UIImageCircle : TriangleFanEffect
{
    /// <summary>Has no effect.</summary>
    public float thickness = 5;

    [Saved]
    private int _segments = 36;

    /// <summary>Angle of the first vertex, in degrees counterclockwise from the left.</summary>
    public int _start_angle;

    public int segments
    {
        get => _segments;
        set
        {
            if (TrySetField(ref _segments, value))
                MarkVerticesDirty();
        }
    }

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        GameLogger.Assert(mesh.VertexCount == 4);
        var (uv0, uv2) = GetUvsAndClear(mesh);
        if (Graphic is not Graphic graphic)
            return;

        var size = graphic.UIRect.Rect.Size;
        var radius = graphic.UIRect.Pivot.X * size.X;
        var center = UVConvert(new Vector2(0.5f), uv0, uv2);
        var (last, lastUv) = (Vector2.Zero, center);
        for (var k = 0; k <= _segments; k++)
        {
            var angle = _start_angle * MathF.PI / 180 + (_segments == 0 ? 0 : k * MathF.Tau / _segments);
            var next = -radius * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
            var nextUv = UVConvert(next / size + new Vector2(0.5f), uv0, uv2);
            AddQuad(mesh, graphic.Color, [last, next, Vector2.Zero, Vector2.Zero], [lastUv, nextUv, center, center]);
            (last, lastUv) = (next, nextUv);
        }
    }
}
