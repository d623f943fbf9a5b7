namespace GameEngine.SceneNS;

/// <summary>The outlines of a grid's cells, clockwise. Lengths are cells, from the grid's low corner on.</summary>
internal sealed class CellShape(GridTopology topology)
{
    /// <summary>How far the corners of irregular cells move.</summary>
    private const float Shift = 0.2f;

    public int Corners { get; } = topology == GridTopology.Hexagonal ? HexShape.Sides : 4;

    /// <summary>Hexagons lie like the map's cells if the grid begins in an even column of the map.</summary>
    public Vector2 Corner(int row, int col, int corner)
    {
        if (topology == GridTopology.Hexagonal)
            return new Vector2(col, (col & 1) == 0 ? row + 0.5f : row) + HexShape.Corner(corner) / GridSceneDefine.GRID_SIZE;

        var place = new Vector2(corner is 0 or 3 ? col + 1 : col, row + corner / 2);
        return topology == GridTopology.Irregular
            ? place + Shift * new Vector2(MathF.Sin(13 * place.X + 79 * place.Y), MathF.Sin(37 * place.X + 11 * place.Y))
            : place;
    }

    public bool Contains(int row, int col, Vector2 point)
    {
        for (var corner = 0; corner < Corners; corner++)
        {
            var start = Corner(row, col, corner);
            var side = Corner(row, col, (corner + 1) % Corners) - start;
            var way = point - start;
            if (side.X * way.Y > side.Y * way.X)
                return false;
        }

        return true;
    }
}
