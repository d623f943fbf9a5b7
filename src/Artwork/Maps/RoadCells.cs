using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>The cells under roads and bridges, which armies may always enter.</summary>
internal sealed class RoadCells
{
    /// <summary>Squares to both sides of the middle: where a road runs between two cells, both are its.</summary>
    private const float Half = 0.1f;

    private readonly HashSet<int> _cells = [];

    public RoadCells(Highways roads, int size)
    {
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
            {
                foreach (var way in RoadShape.WaysOf(roads.ShapeAt(x, y)))
                    Add(new Vector2(x, y) + RoadShape.Middle, new Vector2(RoadShape.StepOf(way).X, RoadShape.StepOf(way).Y) / 2);
            }
        }
    }

    public bool Contains(int row, int column) => _cells.Contains(GridSceneDefine.GetDataIDByRC(row, column));

    private void Add(Vector2 middle, Vector2 way)
    {
        var side = Half * Vector2.Normalize(new Vector2(-way.Y, way.X));
        for (var t = 0f; t < 1; t += 0.25f)
        {
            foreach (var place in (ReadOnlySpan<Vector2>)[middle + t * way - side, middle + t * way + side])
            {
                var cell = HexCoordinates.WorldToRC(place.X * GridSceneDefine.GRID_SIZE, place.Y * GridSceneDefine.GRID_SIZE);
                _cells.Add(GridSceneDefine.GetDataIDByRC(cell.x, cell.y));
            }
        }
    }
}
