/// <summary>Draws six values as a radar chart.</summary>
[LuaVisible]
public sealed class UIImage6EdgeHelper : UIImagePolygon
{
    /// <summary>Angle of the first vertex, in degrees counterclockwise from the left.</summary>
    public int beginRotation;

    /// <summary>Distance of each vertex from the pivot, as a fraction of the maximum.</summary>
    [Saved]
    private float[] edgePer = [1, 1, 1, 1, 1, 1];

    /// <summary>If above 0, replaces the distance of every vertex.</summary>
    [LuaVisible(false)]
    public float _avEdge;

    public void SetEdges(float edge1, float edge2, float edge3, float edge4, float edge5, float edge6)
    {
        edgePer = [edge1, edge2, edge3, edge4, edge5, edge6];
        MarkVerticesDirty();
    }

    protected override void GenPolygonPoints()
    {
        var count = edgePer.Length;
        if (polygonPoints?.Length != count + 1)
            polygonPoints = new Vector2[count + 1];

        var angle = beginRotation * MathF.PI / 180;
        for (var i = 0; i < count; i++)
        {
            polygonPoints[i] = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (_avEdge > 0 ? _avEdge : edgePer[i]);
            angle += MathF.Tau / count;
        }

        polygonPoints[count] = polygonPoints[0];
    }
}
