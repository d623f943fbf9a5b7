namespace GameEngine.SceneNS;

// Edits report their changes to these interfaces, which `mapscene` implements.
public sealed partial class GridSceneData
{
    private static partial IMapChanges Changes { get; }

    private static partial ICellOverlay Overlay { get; }

    /// <summary>
    /// Reports all cells within a distance of a cell as changed. The first row and column are skipped, because the minimap doesn't repaint
    /// them for such changes.
    /// </summary>
    private void ReportSquare(Vector2i cell, int distance)
    {
        for (var row = Math.Max(cell.x - distance, 1); row <= Math.Min(cell.x + distance, scene_size - 1); row++)
        {
            for (var col = Math.Max(cell.y - distance, 1); col <= Math.Min(cell.y + distance, scene_size - 1); col++)
                Changes.CellChanged(row, col);
        }
    }
}
