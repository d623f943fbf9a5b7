namespace GameEngine.SceneNS;

// Whom edits tell of their work. The map's scene lies above its data and fills this in.
public sealed partial class GridSceneData
{
    private static partial IMapChanges Changes { get; }

    private static partial ICellOverlay Overlay { get; }

    /// <summary>Tells of a cell and those around it; the minimap paints no such squares into the first row and column.</summary>
    private void TellOfSquare(Vector2i cell, int reach)
    {
        for (var row = Math.Max(cell.x - reach, 1); row <= Math.Min(cell.x + reach, scene_size - 1); row++)
        {
            for (var col = Math.Max(cell.y - reach, 1); col <= Math.Min(cell.y + reach, scene_size - 1); col++)
                Changes.CellChanged(row, col);
        }
    }
}
