using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Which cities are linked, for the game and for its server.
public sealed partial class BigMap3DPathFinder
{
    /// <summary>Stands for a link's time that follows from its length.</summary>
    private const int DerivedTime = -1;

    /// <summary>Adds the ways between all cities in the server's language. It knows only key points.</summary>
    public void ExportServerText(List<string> wrapfiles)
    {
        var pairs = new List<string>();
        foreach (var city in BigMap3DDataMgr.instance.GetPointDic().Keys.Where(static id => id <= LastCity))
        {
            foreach (var way in FindLinks(city, forServer: true))
            {
                var steps = way.idPath.Select((id, i) => $"{{{(i == 0 ? city : way.idPath[i - 1])},{id},{way.timePath[i]}}}");
                wrapfiles.Add($"path({city},{way.City}) -> {{{string.Join(", ", steps)}}};");
                pairs.Add($"{{{city},{way.City}}}");
            }
        }

        if (pairs.Count > 0)
            wrapfiles[^1] = wrapfiles[^1].Replace(';', '.');
        wrapfiles.Add($"path_list() -> [{string.Join(',', pairs)}].");
    }

    /// <summary>Goes from a city over all that is no city, the shortest time first, and ends at the cities that it meets.</summary>
    private static CityPathData[] FindLinks(int city, bool forServer)
    {
        var data = BigMap3DDataMgr.instance;
        var found = new List<CityPathData>();
        var known = new HashSet<int> { city };
        var heap = new PathHeap();
        heap.Insert(0, new PathHeapPoint(city, -1, 0));
        while (heap.Pop(out var number))
        {
            var place = heap[number];
            if (place.Id <= LastCity && place.Id != city)
            {
                found.Add(MakeWay(heap, place));
                continue;
            }

            if (data.GetPoint(place.Id) is not { } point)
            {
                GameConsole.Warn("no point " + place.Id);
                continue;
            }

            foreach (var (linked, way) in point.linked_points)
            {
                var (id, time) = (linked, way);
                if ((forServer && !data.GetNextKeyPoint(place.Id, ref id, ref time)) || !known.Add(id))
                    continue;

                var dist = Vector3.Distance(point.Place, data.GetPoint(id)?.Place ?? Vector3.Zero);
                var total = place.Time + (time == DerivedTime ? (int)(dist / 10 * 1000) : time);
                heap.Insert(total, new PathHeapPoint(id, number, place.Dist + dist, total));
            }
        }

        return [.. found];
    }

    private static CityPathData MakeWay(PathHeap heap, PathHeapPoint last)
    {
        var steps = new Stack<(int Id, int Time)>();
        for (var place = last; place.From >= 0; place = heap[place.From])
            steps.Push((place.Id, place.Time - heap[place.From].Time));
        int[] ids = [.. steps.Select(static step => step.Id)];
        return new CityPathData(ids, Array.ConvertAll(ids, GetNodePos), [.. steps.Select(static step => step.Time)], last.Dist, last.Time);
    }
}
