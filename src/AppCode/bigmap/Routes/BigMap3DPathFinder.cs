using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>
/// Finds the shortest ways on the current overview map. Cities are linked with those that can be reached without passing a third;
/// these links are found once. Main thread only.
/// </summary>
public sealed partial class BigMap3DPathFinder
{
    private const int LastCity = BigMap3DBasePoint.LastCity;

    /// <summary>One finder for each map.</summary>
    private static readonly PerRun<Dictionary<int, BigMap3DPathFinder>> s_finders = new(static () => []);

    private readonly Dictionary<int, CityPathData[]> _linksByCity = [];
    private bool _hasAllLinks;

    /// <summary>Used again and again; a search that a veto begins during another has its own.</summary>
    private PathSearch? _search = new();

    /// <summary>Whether a way may enter a point.</summary>
    [LuaVisible]
    public delegate bool CheckCityPassFunc(int city_id);

    public static BigMap3DPathFinder GetCurrentInstance()
    {
        var (finders, scene) = (s_finders.Value, BigMap3DDataMgr.instance.cur_scene_type);
        if (!finders.TryGetValue(scene, out var finder))
            finders.Add(scene, finder = new BigMap3DPathFinder());
        return finder;
    }

    /// <summary>Forgets the links of all maps; each city's are found anew when they are needed.</summary>
    public static void ClearCityLink()
    {
        foreach (var finder in s_finders.Value.Values)
            finder._linksByCity.Clear();
    }

    /// <summary>Zero for an unknown point, and until the data is loaded.</summary>
    public static Vector4 GetNodePos(int node_id) =>
        BigMap3DDataMgr.instance.loadcomplete ? BigMap3DDataMgr.instance.GetPoint(node_id)?.pos ?? Vector4.Zero : Vector4.Zero;

    /// <summary>Finds the links of all cities, once.</summary>
    public void InitAllCityLink()
    {
        if (_hasAllLinks)
            return;

        _hasAllLinks = true;
        foreach (var id in BigMap3DDataMgr.instance.GetPointDic().Keys)
        {
            if (id <= LastCity)
                _linksByCity[id] = FindLinks(id, forServer: false);
        }
    }

    /// <summary>The cities that a city is linked with.</summary>
    public int[] GetCityLinkID(int city_id) => Array.ConvertAll(LinksOf(city_id), static way => way.City);

    /// <summary>The way between two cities that takes the least time, which is returned; -1 when there is none.</summary>
    /// <param name="func">May close cities, but not the first one.</param>
    /// <param name="pos_path">The points after the first city, up to the last.</param>
    /// <param name="dist_path">The time of each stretch.</param>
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
            while (search.Pop(out var number))
            {
                var place = search[number];
                if (place.Id == end_city)
                {
                    total_dict = place.Dist;
                    (id_path, pos_path, dist_path) = Join(search, number);
                    return place.Time;
                }

                if (!search.Leave(place.Id))
                    continue;

                foreach (var way in LinksOf(place.Id))
                {
                    if (func != null && !func(way.City))
                        continue;

                    var time = place.Time + way.totalTime;
                    search.Reach(time, new PathHeapPoint(way.City, number, place.Dist + way.totalDict, time, way));
                }
            }

            return -1;
        }
        finally
        {
            _search = search;
        }
    }

    /// <summary>The shortest way between any two points, whose length is returned; -1 when there is none.</summary>
    /// <param name="check_dist">From this length on, a way that has passed a city isn't followed; below 0 all are.</param>
    /// <param name="func">May close points, but not the first one.</param>
    /// <param name="pos_path">The points after the first one, up to the last.</param>
    /// <param name="dist_path">None, but 0 for a way from a point to itself.</param>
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
            while (search.Pop(out var number))
            {
                var place = search[number];
                if (place.Id == end_node)
                {
                    id_path = ListIds(search, number);
                    pos_path = Array.ConvertAll(id_path, GetNodePos);
                    return place.Dist;
                }

                if ((place.HasPassedCity && place.Dist >= check_dist) || !search.Leave(place.Id)
                    || !points.TryGetValue(place.Id, out var point))
                {
                    continue;
                }

                foreach (var id in point.linked_points.Keys)
                {
                    if (func != null && !func(id))
                        continue;

                    var dist = place.Dist + Vector3.Distance(point.Place, points.TryGetValue(id, out var next) ? next.Place : Vector3.Zero);
                    var hasPassedCity = check_dist >= 0 && (place.HasPassedCity || id is >= 1 and <= LastCity);
                    search.Reach(dist, new PathHeapPoint(id, number, dist, HasPassedCity: hasPassedCity));
                }
            }

            return -1;
        }
        finally
        {
            _search = search;
        }
    }

    /// <summary>Puts the stretches from city to city together.</summary>
    private static (int[] Ids, Vector4[] Places, int[] Times) Join(PathSearch search, int last)
    {
        var count = 0;
        for (var i = last; search[i].Way is { } way; i = search[i].From)
            count += way.idPath.Length;

        var (ids, places, times) = (new int[count], new Vector4[count], new int[count]);
        for (var i = last; search[i].Way is { } way; i = search[i].From)
        {
            count -= way.idPath.Length;
            way.idPath.CopyTo(ids, count);
            way.posPath.CopyTo(places, count);
            way.timePath.CopyTo(times, count);
        }

        return (ids, places, times);
    }

    private static int[] ListIds(PathSearch search, int last)
    {
        var ids = new Stack<int>();
        for (var place = search[last]; place.From >= 0; place = search[place.From])
            ids.Push(place.Id);
        return [.. ids];
    }

    private PathSearch BeginSearch(int start)
    {
        var search = _search ?? new PathSearch();
        _search = null;
        search.Begin(start);
        return search;
    }

    private CityPathData[] LinksOf(int city_id)
    {
        if (!_linksByCity.TryGetValue(city_id, out var links))
            _linksByCity.Add(city_id, links = FindLinks(city_id, forServer: false));
        return links;
    }
}
