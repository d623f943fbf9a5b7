using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Finds the links between cities, for the game and for its server.
public sealed partial class BigMap3DPathFinder
{
    /// <summary>Stored as the time of links whose actual travel time is calculated from their length.</summary>
    private const int DerivedTime = -1;

    /// <summary>
    /// Adds Erlang functions, for the server, with the paths between all linked cities. The paths only contain key points.
    /// </summary>
    public void ExportServerText(List<string> wrapfiles)
    {
        var pairs = new List<string>();
        foreach (var city in BigMap3DDataMgr.instance.GetPointDic().Keys.Where(static id => id <= LastCity))
        {
            foreach (var path in FindLinks(city, forServer: true))
            {
                var steps = path.idPath.Select((id, i) => $"{{{(i == 0 ? city : path.idPath[i - 1])},{id},{path.timePath[i]}}}");
                wrapfiles.Add($"path({city},{path.City}) -> {{{string.Join(", ", steps)}}};");
                pairs.Add($"{{{city},{path.City}}}");
            }
        }

        if (pairs.Count > 0)
            wrapfiles[^1] = wrapfiles[^1].Replace(';', '.');
        wrapfiles.Add($"path_list() -> [{string.Join(',', pairs)}].");
    }

    /// <summary>Finds the fastest paths from a city to all cities that can be reached without passing through another one.</summary>
    private static CityPathData[] FindLinks(int city, bool forServer)
    {
        var data = BigMap3DDataMgr.instance;
        var found = new List<CityPathData>();
        var visited = new HashSet<int> { city };
        var heap = new PathHeap();
        heap.Insert(0, new PathHeapPoint(city, -1, 0));
        while (heap.Pop(out var index))
        {
            var node = heap[index];
            if (node.Id <= LastCity && node.Id != city)
            {
                found.Add(CreatePath(heap, node));
                continue;
            }

            if (data.GetPoint(node.Id) is not { } point)
            {
                GameConsole.Warn("no point " + node.Id);
                continue;
            }

            foreach (var (linked, linkTime) in point.linked_points)
            {
                var (id, time) = (linked, linkTime);
                if ((forServer && !data.GetNextKeyPoint(node.Id, ref id, ref time)) || !visited.Add(id))
                    continue;

                var dist = Vector3.Distance(point.Place, data.GetPoint(id)?.Place ?? Vector3.Zero);
                var total = node.Time + (time == DerivedTime ? (int)(dist / 10 * 1000) : time);
                heap.Insert(total, new PathHeapPoint(id, index, node.Dist + dist, total));
            }
        }

        return [.. found];
    }

    private static CityPathData CreatePath(PathHeap heap, PathHeapPoint last)
    {
        var steps = new Stack<(int Id, int Time)>();
        for (var node = last; node.From >= 0; node = heap[node.From])
            steps.Push((node.Id, node.Time - heap[node.From].Time));
        int[] ids = [.. steps.Select(static step => step.Id)];
        return new CityPathData(ids, Array.ConvertAll(ids, GetNodePos), [.. steps.Select(static step => step.Time)], last.Dist, last.Time);
    }
}
