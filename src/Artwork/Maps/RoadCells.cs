using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>The cells below roads and bridges, which are always open to armies.</summary>
internal sealed class RoadCells
{
    /// <summary>
    /// The maximum distance of an open cell from the middle of the road, in map squares. A road between two cells opens both.
    /// </summary>
    private const float MaxRoadDistance = 0.1f;

    private readonly HashSet<int> _cells = [];

    public RoadCells(RoadGrid roads, int size)
    {
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
            {
                foreach (var direction in RoadShape.GetDirections(roads.GetShape(x, y)))
                    Add(new Vector2(x, y) + RoadShape.MeetingPoint,
                        new Vector2(RoadShape.GetStep(direction).X, RoadShape.GetStep(direction).Y) / 2);
            }
        }
    }

    public bool Contains(int row, int column) => _cells.Contains(GridSceneDefine.GetDataIDByRC(row, column));

    private void Add(Vector2 start, Vector2 direction)
    {
        var side = MaxRoadDistance * Vector2.Normalize(new Vector2(-direction.Y, direction.X));
        for (var t = 0f; t < 1; t += 0.25f)
        {
            foreach (var position in (ReadOnlySpan<Vector2>)[start + t * direction - side, start + t * direction + side])
            {
                var cell = HexCoordinates.WorldToRC(position.X * GridSceneDefine.GRID_SIZE, position.Y * GridSceneDefine.GRID_SIZE);
                _cells.Add(GridSceneDefine.GetDataIDByRC(cell.x, cell.y));
            }
        }
    }
}
