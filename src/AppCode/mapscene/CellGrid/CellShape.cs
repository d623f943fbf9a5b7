namespace GameEngine.SceneNS;

/// <summary>The corners of a grid's cells, clockwise. Positions are measured from the grid's origin, in cells.</summary>
internal sealed class CellShape(GridTopology topology)
{
    /// <summary>How far the corners of irregular cells are shifted at most along each axis, in cells.</summary>
    private const float MaxCornerShift = 0.2f;

    public int CornerCount { get; } = topology == GridTopology.Hexagonal ? HexShape.SideCount : 4;

    /// <summary>Returns a corner of a cell. Hexagons match the map's cells if the grid starts at an even column of the map.</summary>
    public Vector2 GetCorner(int row, int col, int corner)
    {
        if (topology == GridTopology.Hexagonal)
            return new Vector2(col, (col & 1) == 0 ? row + 0.5f : row) + HexShape.GetCorner(corner) / GridSceneDefine.GRID_SIZE;

        var position = new Vector2(corner is 0 or 3 ? col + 1 : col, row + corner / 2);
        return topology == GridTopology.Irregular
            ? position + MaxCornerShift
                * new Vector2(MathF.Sin(13 * position.X + 79 * position.Y), MathF.Sin(37 * position.X + 11 * position.Y))
            : position;
    }

    public bool Contains(int row, int col, Vector2 point)
    {
        for (var corner = 0; corner < CornerCount; corner++)
        {
            var start = GetCorner(row, col, corner);
            var side = GetCorner(row, col, (corner + 1) % CornerCount) - start;
            var toPoint = point - start;
            if (side.X * toPoint.Y > side.Y * toPoint.X)
                return false;
        }

        return true;
    }
}

public enum GridTopology
{
    Irregular = 0,
    Square = 1,
    Hexagonal = 3,
}
