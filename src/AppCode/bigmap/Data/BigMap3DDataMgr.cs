using System.Text;
using System.Xml;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>The settings, points and fog of all overview maps, by scene type. Queries and edits refer to the current map.</summary>
public sealed class BigMap3DDataMgr()
    : MapStore("BigMap3D", "BIGMAP3D_DATA", "BigMap3DData begin", elementsPerFrame: 1)
{
    private const int NoScene = -1;

    /// <summary>The IDs of a map's events start at its scene type, multiplied by this number.</summary>
    private const int EventIdsPerScene = 1000;

    private const string GeneratedFileHeader = "%%Auto Create , Don't Edit%%";

    private static readonly SessionSingleton<BigMap3DDataMgr> s_instance = new(static () => new BigMap3DDataMgr());

    private readonly Dictionary<int, BigMapSceneData> _scenesByType = [];

    public static BigMap3DDataMgr instance => s_instance.Value;

    /// <summary>-1 until it is set or the first map is loaded.</summary>
    public int cur_scene_type { get; private set; } = NoScene;

    /// <summary>The current map's settings.</summary>
    public BigMap3DBaseData baseInfo => GetCurSceneData()._baseInfo;

    public void SetCurSceneType(int scene_type) => cur_scene_type = scene_type;

    /// <summary>Returns the current map's data. Creates an empty map if necessary.</summary>
    public BigMapSceneData GetCurSceneData()
    {
        if (!_scenesByType.TryGetValue(cur_scene_type, out var scene))
            _scenesByType.Add(cur_scene_type, scene = new BigMapSceneData { scene_type = cur_scene_type });
        return scene;
    }

    public OrderedDictionary<int, BigMap3DBasePoint> GetPointDic() => GetCurSceneData()._pointDic;

    public BigMap3DBasePoint? GetPoint(int id) => GetPointDic().GetValueOrDefault(id);

    public BigMap3DCityPoint? GetCityPoint(int id) => GetPoint(id) as BigMap3DCityPoint;

    public BigMap3DEventPoint? GetEventPoint(int id) => GetPoint(id) as BigMap3DEventPoint;

    public BigMap3DEffectPoint? GetEffectPoint(int id) => GetPoint(id) as BigMap3DEffectPoint;

    public BigMap3DFogInfo? GetCityFogInfo(int city_id) => GetCurSceneData()._fogDic.GetValueOrDefault(city_id);

    public int GetSceneTypeCnt() => _scenesByType.Count;

    /// <param name="order">The map's index, starting at 0.</param>
    public BigMapSceneData? GetSceneDataByOrder(int order) =>
        order >= 0 && order < _scenesByType.Count ? _scenesByType.Values.ElementAt(order) : null;

    public bool IsPointExsit(int id) => GetPointDic().ContainsKey(id);

    /// <summary>Follows a link from a key point to the next key point. Returns false if there is none.</summary>
    /// <param name="next_id">In: the linked point. Out: the next key point.</param>
    /// <param name="time">In: the link's time. Out: the total time.</param>
    public bool GetNextKeyPoint(int begin_id, ref int next_id, ref int time)
    {
        var (previous, id, total) = (begin_id, next_id, time);

        // A path with more steps than there are points is a cycle.
        for (var remaining = GetPointDic().Count; remaining >= 0; remaining--)
        {
            if (GetPoint(id) is not { } point)
            {
                GameConsole.Error($"{previous}的下个连接点 {id} 不存在");
                return false;
            }

            if (point.IsKeyPoint())
            {
                (next_id, time) = (id, total);
                return true;
            }

            var isEnd = true;
            foreach (var (linked, linkTime) in point.linked_points)
            {
                if (linked == previous)
                    continue;

                (previous, id, total, isEnd) = (id, linked, total + linkTime, false);
                break;
            }

            if (isEnd)
                return false;
        }

        return false;
    }

    /// <summary>Returns the point with that ID, and adds it if necessary.</summary>
    public BigMap3DBasePoint AddPoint(int id)
    {
        if (GetPoint(id) is { } existing)
            return existing;

        var point = BigMap3DBasePoint.Create(id);
        GetPointDic().Add(id, point);
        return point;
    }

    public BigMap3DEffectPoint AddEffectPoint()
    {
        var id = -1;
        while (IsPointExsit(id))
            id--;
        return (BigMap3DEffectPoint)AddPoint(id);
    }

    public BigMap3DEventPoint AddEventPoint()
    {
        var id = cur_scene_type * EventIdsPerScene + 1;
        while (IsPointExsit(id))
            id++;
        return AddEventPointByID(id)!;
    }

    /// <summary>Returns null if the ID belongs to a point of another type.</summary>
    public BigMap3DEventPoint? AddEventPointByID(int id)
    {
        if (!IsPointExsit(id))
            GetPointDic().Add(id, new BigMap3DEventPoint { id = id });
        return GetEventPoint(id);
    }

    /// <summary>Returns false if the point doesn't exist or is still linked.</summary>
    public bool RemovePoint(int id)
    {
        if (GetPoint(id) is not { } point)
            return false;

        if (point.linked_points.Count > 0)
        {
            GameLogger.Error("点仍与其他点相连, 不可删除 {0}", id);
            return false;
        }

        return GetPointDic().Remove(id);
    }

    /// <summary>Removes a point together with its links.</summary>
    public bool ForceRemovePoint(int id)
    {
        if (!GetPointDic().Remove(id, out var point))
            return false;

        foreach (var linked in point.linked_points.Keys)
            GetPoint(linked)?.RemoveLink(id);
        point.linked_points.Clear();
        return true;
    }

    public void RemoveAllEventPoint()
    {
        foreach (var id in GetPointDic().Keys.Where(static id => id > EventIdsPerScene).ToArray())
            ForceRemovePoint(id);
    }

    public bool CheckExistTwoPoints(int a, int b)
    {
        foreach (var id in (ReadOnlySpan<int>)[a, b])
        {
            if (IsPointExsit(id))
                continue;

            GameLogger.Error("不存在点{0}", id);
            return false;
        }

        return true;
    }

    /// <summary>Links two points in both directions.</summary>
    public bool AddLink(int a, int b, int time)
    {
        if (!CheckExistTwoPoints(a, b))
            return false;

        GetPoint(a)!.AddLink(b, time);
        GetPoint(b)!.AddLink(a, time);
        return true;
    }

    public bool RemoveLink(int a, int b)
    {
        GetPoint(a)?.RemoveLink(b);
        GetPoint(b)?.RemoveLink(a);
        return true;
    }

    /// <summary>Changes the time of a link in each direction that exists.</summary>
    public void ChangeLinkDist(int a, int b, int time)
    {
        if (!CheckExistTwoPoints(a, b))
            return;

        GetPoint(a)!.ChangeLinkDist(b, time);
        GetPoint(b)!.ChangeLinkDist(a, time);
    }

    public bool SetPoint(int id, float x, float y, float z) => SetPoint(id, x, y, z, GetPoint(id)?.pos.W ?? 0);

    public bool SetPoint(int id, float x, float y, float z, float w)
    {
        if (GetPoint(id) is not { } point)
            return false;

        point.pos = new Vector4(x, y, z, w);
        return true;
    }

    /// <summary>Writes the key points and the paths between them as a module in Erlang, the server's language.</summary>
    public void SaveServerFile(string folder, int scene_type)
    {
        var points = GetKeyPoints(scene_type);
        var lines = new List<string>
        {
            GeneratedFileHeader, $"-module(bigmap_path_{scene_type}).", "-export([point/1, path/2, point_list/0, path_list/0]).",
        };
        for (var i = 0; i < points.Length; i++)
        {
            var point = points[i];
            var links = string.Join(", ", FindNextKeyPoints(point).Select(static link => $"{{{link.Id}, {link.Time}}}"));
            var cell = BigMap3DRCNode.GetRCIndex(point.row, point.col);
            var end = i == points.Length - 1 ? '.' : ';';
            lines.Add(links == "" ? $"point({point.id}) -> {{{cell}}}{end}" : $"point({point.id}) -> {{{cell},{links}}}{end}");
        }

        lines.Add($"point_list() -> [{string.Join(',', points.Select(static point => point.id))}].");
        lines.Add("");
        BigMap3DPathFinder.GetCurrentInstance().ExportServerText(lines);
        Save($"{folder}/erl/bigmap_path_{scene_type}.erl", lines);
    }

    /// <summary>
    /// Writes a line for each pair of neighboring key points, between which armies can meet: both IDs, and a 1 if one of the points has
    /// the battle flag, otherwise a 0.
    /// </summary>
    public void SaveBattleFile(string folder, int scene_type)
    {
        var pairs = GetKeyPoints(scene_type)
            .SelectMany(point => FindNextKeyPoints(point).Select(link => (First: Math.Min(point.id, link.Id), Second: Math.Max(point.id, link.Id))))
            .Distinct();
        var lines = pairs.Select(pair => $"{pair.First}, {pair.Second}, {(HasBattleFlag(pair.First) || HasBattleFlag(pair.Second) ? 1 : 0)}");
        Save($"{folder}/battle_{scene_type}.txt", [GeneratedFileHeader, .. lines]);
    }

    private protected override void Clear() => _scenesByType.Clear();

    private protected override void Read(DataReader reader)
    {
        foreach (var scene in reader.ReadList(BigMapSceneData.MinByteCount, BigMapSceneData.Read))
            AddScene(scene);
    }

    private protected override void Write(BinaryWriter writer) =>
        writer.WriteList(_scenesByType.Values, static (to, scene) => scene.Write(to));

    private protected override void Read(XmlElement element) => AddScene(BigMapSceneData.Read(element));

    private protected override void Write(XmlElement root)
    {
        foreach (var scene in _scenesByType.Values)
            scene.Write(root.AddChild("SceneData"));
    }

    private void AddScene(BigMapSceneData scene)
    {
        _scenesByType[scene.scene_type] = scene;
        if (cur_scene_type == NoScene)
            cur_scene_type = scene.scene_type;
    }

    private static void Save(string path, List<string> lines)
    {
        if (DataFile.Save(path, Encoding.UTF8.GetBytes(string.Join('\n', lines) + "\n")))
            GameConsole.Log("生成" + path);
    }

    private BigMap3DBasePoint[] GetKeyPoints(int scene_type) =>
        [.. _scenesByType.GetValueOrDefault(scene_type)?._pointDic.Values.Where(static point => point.IsKeyPoint()) ?? []];

    private bool HasBattleFlag(int pointId) => GetPoint(pointId)?.pos.W > 0;

    private IEnumerable<(int Id, int Time)> FindNextKeyPoints(BigMap3DBasePoint point)
    {
        foreach (var (linked, linkTime) in point.linked_points)
        {
            var (id, time) = (linked, linkTime);
            if (GetNextKeyPoint(point.id, ref id, ref time))
                yield return (id, time);
        }
    }
}
