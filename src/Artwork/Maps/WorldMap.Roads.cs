using System.Text.Json;
using GameEngine.SceneNS;

namespace Artwork.Maps;

// Roads as armies use them.
internal sealed partial class WorldMap
{
    /// <summary>For the scripts: where each bridge begins and ends, in X and Z of the world.</summary>
    public byte[] WriteBridges() => JsonSerializer.SerializeToUtf8Bytes(_realm.Roads.FindBridges().Select(static bridge =>
    {
        var (from, to) = (bridge.From + RoadShape.Middle, bridge.To + RoadShape.Middle);
        return new[] { from.X, from.Y, to.X, to.Y }.Select(static place => GridSceneDefine.GRID_SIZE * place);
    }));

    /// <summary>A city to which a road leads, but no army can march; none when all is well.</summary>
    public City? FindUnreachable()
    {
        var cities = _realm.All.Where(city => _realm.Roads.ShapeAt(city.X, city.Y) != 0).ToList();
        while (cities is [var first, ..])
        {
            var (marched, driven) = (Reach(first, IsOpen), Reach(first, _roadCells.Contains));
            if (cities.Find(city => driven.Contains(IndexOf(city)) && !marched.Contains(IndexOf(city))) is { } city)
                return city;

            cities.RemoveAll(city => driven.Contains(IndexOf(city)));
        }

        return null;

        bool IsOpen(int row, int column) => _data.GetFullStateByRC(row, column) is > Mountains and < WesternWater;
    }

    /// <summary>The cells to which steps over those of a kind lead from a city.</summary>
    private static HashSet<int> Reach(City city, Func<int, int, bool> isOfKind)
    {
        HashSet<int> reached = [IndexOf(city)];
        var edge = new Queue<int>(reached);
        while (edge.TryDequeue(out var cell))
        {
            GridSceneDefine.GetRC(cell, out var row, out var column);
            foreach (var next in HexNeighbors.GetDistRC(row, column, 1))
            {
                if (isOfKind(next.x, next.y) && reached.Add(GridSceneDefine.GetDataIDByRC(next.x, next.y)))
                    edge.Enqueue(GridSceneDefine.GetDataIDByRC(next.x, next.y));
            }
        }

        return reached;
    }

    private static int IndexOf(City city) => GridSceneDefine.GetDataIDByRC(city.Y, city.X);
}
