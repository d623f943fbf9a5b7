/// <summary>
/// Draws an image as a polygon around its pivot. Each triangle shows the same half of the sprite. To close the outline, repeat the
/// first point at the end.
/// </summary>
[LuaVisible]
public class UIImagePolygon : TriangleFanEffect
{
    /// <summary>
    /// Vertices relative to the pivot. 1 is the distance from the pivot to the left or the lower edge, whichever is farther. Both axes are
    /// inverted: positive values are to the left and down.
    /// </summary>
    [LuaVisible(false)]
    public Vector2[]? polygonPoints;

    public void SetPolygonPoints(Vector2[]? p)
    {
        polygonPoints = p;
        MarkVerticesDirty();
    }

    [LuaVisible(false)]
    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        var (uv0, uv2) = GetUvsAndClear(mesh);
        GenPolygonPoints();
        if (polygonPoints is not { Length: >= 3 } points || Graphic is not Graphic graphic)
            return;

        var rect = graphic.UIRect;
        var maxDistance = Math.Max(rect.Rect.height * rect.Pivot.Y, rect.Rect.width * rect.Pivot.X);
        ReadOnlySpan<Vector2> uvs =
        [
            UVConvert(Vector2.Zero, uv0, uv2), UVConvert(Vector2.UnitY, uv0, uv2),
            UVConvert(Vector2.One, uv0, uv2), UVConvert(Vector2.UnitX, uv0, uv2),
        ];
        var last = Vector2.Zero;
        foreach (var point in points)
        {
            var next = -maxDistance * point;
            AddQuad(mesh, graphic.Color, [last, next, Vector2.Zero, Vector2.Zero], uvs);
            last = next;
        }
    }

    /// <summary>Updates <see cref="polygonPoints"/> before the mesh is built.</summary>
    protected virtual void GenPolygonPoints()
    {
    }
}
