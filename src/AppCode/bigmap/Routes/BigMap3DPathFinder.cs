using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>
/// Finds the shortest paths on the current overview map. Caches the links between cities that can reach each other without passing through
/// a third one. Main thread only.
/// </summary>
public sealed class BigMap3DPathFinder
{
    private const int MaxCityId = BigMap3DBasePoint.MaxCityId;

    /// <summary>Stored as the time of links whose actual travel time is calculated from their length.</summary>
    private const int UnspecifiedTime = -1;

    /// <summary>Speed on links with <see cref="UnspecifiedTime"/>, in world units per second. Travel times are in milliseconds.</summary>
    private const int DefaultTravelSpeed = 10;

    private static readonly SessionSingleton<Dictionary<int, BigMap3DPathFinder>> s_findersByScene = new(static () => []);

    private readonly Dictionary<int, CityPathData[]> _linksByCity = [];
    private bool _hasAllLinks;

    /// <summary>Reused by all searches. Null during a search, so a search started by a callback creates its own.</summary>
    private PathSearch? _idleSearch = new();

    public static BigMap3DPathFinder GetCurrentInstance()
    {
        var (finders, scene) = (s_findersByScene.Value, BigMap3DDataMgr.instance.cur_scene_type);
        if (!finders.TryGetValue(scene, out var finder))
            finders.Add(scene, finder = new BigMap3DPathFinder());
        return finder;
    }

    /// <summary>Clears the cached links of all maps. They are found again when needed.</summary>
    public static void ClearCityLink()
    {
        foreach (var finder in s_findersByScene.Value.Values)
            finder._linksByCity.Clear();
    }

    /// <summary>Returns zero if the point is unknown or the data isn't loaded.</summary>
    public static Vector4 GetNodePos(int node_id) =>
        BigMap3DDataMgr.instance.loadcomplete ? BigMap3DDataMgr.instance.GetPoint(node_id)?.pos ?? Vector4.Zero : Vector4.Zero;

    /// <summary>Finds and caches the links of all cities, once.</summary>
    public void InitAllCityLink()
    {
        if (_hasAllLinks)
            return;

        _hasAllLinks = true;
        foreach (var id in BigMap3DDataMgr.instance.GetPointDic().Keys)
        {
            if (id <= MaxCityId)
                _linksByCity[id] = FindLinks(id, forServer: false);
        }
    }

    /// <summary>Returns the IDs of the cities to which a city is linked.</summary>
    public int[] GetCityLinkID(int city_id) => Array.ConvertAll(GetLinks(city_id), static path => path.City);

    /// <summary>Finds the fastest path between two cities. Returns its duration, or -1 if there is none.</summary>
    /// <param name="func">Returns whether a city may be entered. The path can start in any city.</param>
    /// <param name="pos_path">Positions of all points after the first city.</param>
    /// <param name="dist_path">Travel time to each point after the first city, from the previous point.</param>
    public int GetCityPath(
        int start_city, int end_city, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path, out int[]? dist_path,
        out float total_dict)
    {
        (pos_path, id_path, dist_path, total_dict) = (null, null, null, -1);
        if (start_city == end_city)
        {
            (pos_path, id_path, dist_path, total_dict) = ([GetNodePos(start_city)], [start_city], [0], 0);
            return 0;
        }

        var search = BeginSearch(start_city);
        try
        {
            while (search.Pop(out var index))
            {
                var node = search[index];
                if (node.Id == end_city)
                {
                    total_dict = node.Distance;
                    (id_path, pos_path, dist_path) = JoinPaths(search, index);
                    return node.Time;
                }

                if (!search.Close(node.Id))
                    continue;

                foreach (var path in GetLinks(node.Id))
                {
                    if (func != null && !func(path.City))
                        continue;

                    var time = node.Time + path.totalTime;
                    search.Relax(time, new PathHeapPoint(path.City, index, node.Distance + path.totalDict, time, path));
                }
            }

            return -1;
        }
        finally
        {
            _idleSearch = search;
        }
    }

    /// <summary>Finds the shortest path between any two points. Returns its length, or -1 if there is none.</summary>
    /// <param name="check_dist">Length at which the search abandons paths through a city. Negative for no limit.</param>
    /// <param name="func">Returns whether a point may be entered. The path can start at any point.</param>
    /// <param name="pos_path">Positions of all points after the first one.</param>
    /// <param name="dist_path">Always null, except for a path from a point to itself: then it contains a single 0.</param>
    public float GetNodePath(
        int start_node, int end_node, float check_dist, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path,
        out int[]? dist_path)
    {
        (pos_path, id_path, dist_path) = (null, null, null);
        if (start_node == end_node)
        {
            (pos_path, id_path, dist_path) = ([GetNodePos(start_node)], [start_node], [0]);
            return 0;
        }

        var points = BigMap3DDataMgr.instance.GetPointDic();
        var search = BeginSearch(start_node);
        try
        {
            while (search.Pop(out var index))
            {
                var node = search[index];
                if (node.Id == end_node)
                {
                    id_path = GetPathIds(search, index);
                    pos_path = Array.ConvertAll(id_path, GetNodePos);
                    return node.Distance;
                }

                if ((node.HasPassedCity && node.Distance >= check_dist) || !search.Close(node.Id)
                    || !points.TryGetValue(node.Id, out var point))
                {
                    continue;
                }

                foreach (var id in point.linked_points.Keys)
                {
                    if (func != null && !func(id))
                        continue;

                    var dist = node.Distance + Vector3.Distance(point.Position,
                        points.TryGetValue(id, out var next) ? next.Position : Vector3.Zero);
                    var hasPassedCity = check_dist >= 0 && (node.HasPassedCity || id is >= 1 and <= MaxCityId);
                    search.Relax(dist, new PathHeapPoint(id, index, dist, HasPassedCity: hasPassedCity));
                }
            }

            return -1;
        }
        finally
        {
            _idleSearch = search;
        }
    }

    /// <summary>
    /// Appends Erlang functions for the game server. They return the paths between all linked cities. These paths only contain key points.
    /// </summary>
    public void ExportServerText(List<string> wrapfiles)
    {
        var pairs = new List<string>();
        foreach (var city in BigMap3DDataMgr.instance.GetPointDic().Keys.Where(static id => id <= MaxCityId))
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

    /// <summary>Concatenates the paths from city to city.</summary>
    private static (int[] Ids, Vector4[] Positions, int[] Times) JoinPaths(PathSearch search, int lastIndex)
    {
        var count = 0;
        for (var i = lastIndex; search[i].Path is { } path; i = search[i].PreviousIndex)
            count += path.idPath.Length;

        var (ids, positions, times) = (new int[count], new Vector4[count], new int[count]);
        for (var i = lastIndex; search[i].Path is { } path; i = search[i].PreviousIndex)
        {
            count -= path.idPath.Length;
            path.idPath.CopyTo(ids, count);
            path.posPath.CopyTo(positions, count);
            path.timePath.CopyTo(times, count);
        }

        return (ids, positions, times);
    }

    private static int[] GetPathIds(PathSearch search, int lastIndex)
    {
        var ids = new Stack<int>();
        for (var node = search[lastIndex]; node.PreviousIndex >= 0; node = search[node.PreviousIndex])
            ids.Push(node.Id);
        return [.. ids];
    }

    private PathSearch BeginSearch(int startId)
    {
        var search = _idleSearch ?? new PathSearch();
        _idleSearch = null;
        search.Begin(startId);
        return search;
    }

    private CityPathData[] GetLinks(int city_id)
    {
        if (!_linksByCity.TryGetValue(city_id, out var links))
            _linksByCity.Add(city_id, links = FindLinks(city_id, forServer: false));
        return links;
    }

    /// <summary>
    /// Finds a path from a city to each city that can be reached without passing through another one. A point keeps the path that
    /// discovered it first, even if a later one is faster.
    /// </summary>
    private static CityPathData[] FindLinks(int cityId, bool forServer)
    {
        var data = BigMap3DDataMgr.instance;
        var found = new List<CityPathData>();
        var visited = new HashSet<int> { cityId };
        var heap = new PathHeap();
        heap.Insert(0, new PathHeapPoint(cityId, -1, 0));
        while (heap.Pop(out var index))
        {
            var node = heap[index];
            if (node.Id <= MaxCityId && node.Id != cityId)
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

                var dist = Vector3.Distance(point.Position, data.GetPoint(id)?.Position ?? Vector3.Zero);
                var total = node.Time + (time == UnspecifiedTime ? (int)(dist / DefaultTravelSpeed * 1000) : time);
                heap.Insert(total, new PathHeapPoint(id, index, node.Distance + dist, total));
            }
        }

        return [.. found];
    }

    private static CityPathData CreatePath(PathHeap heap, PathHeapPoint last)
    {
        var steps = new Stack<(int Id, int Time)>();
        for (var node = last; node.PreviousIndex >= 0; node = heap[node.PreviousIndex])
            steps.Push((node.Id, node.Time - heap[node.PreviousIndex].Time));
        int[] ids = [.. steps.Select(static step => step.Id)];
        return new CityPathData(
            ids, Array.ConvertAll(ids, GetNodePos), [.. steps.Select(static step => step.Time)], last.Distance, last.Time);
    }

    /// <summary>Returns whether a path may enter a point.</summary>
    [LuaVisible]
    public delegate bool CheckCityPassFunc(int city_id);
}

/// <summary>The path from a city to a neighboring one. The arrays start after the first city and end with the second one.</summary>
/// <param name="timePath">Travel time to each point from the previous one.</param>
internal sealed record CityPathData(int[] idPath, Vector4[] posPath, int[] timePath, float totalDict, int totalTime)
{
    public int City => idPath[^1];
}
