using System.Xml;

namespace GameEngine.GameData;

/// <summary>The settings, points and fog of all overview maps, by scene type. Queries refer to the current map.</summary>
public sealed partial class BigMap3DDataMgr()
    : MapStore("BigMap3D", "BigMap3D", "BIGMAP3D_DATA", "BigMap3DData begin", elementsInFrame: 1)
{
    private const int None = -1;

    private static readonly PerRun<BigMap3DDataMgr> s_instance = new(static () => new BigMap3DDataMgr());

    private readonly Dictionary<int, BigMapSceneData> _scenesByType = [];

    public static BigMap3DDataMgr instance => s_instance.Value;

    /// <summary>-1 until it is set or the first map is loaded.</summary>
    public int cur_scene_type { get; private set; } = None;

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

    /// <param name="order">Index, starting at 0.</param>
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
        for (var left = GetPointDic().Count; left >= 0; left--)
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

    private protected override void Clear() => _scenesByType.Clear();

    private protected override void Read(DataReader reader)
    {
        foreach (var scene in reader.ReadList(BigMapSceneData.Size, BigMapSceneData.Read))
            Store(scene);
    }

    private protected override void Write(BinaryWriter writer) =>
        writer.WriteList(_scenesByType.Values, static (to, scene) => scene.Write(to));

    private protected override void Read(XmlElement element) => Store(BigMapSceneData.Read(element));

    private protected override void Write(XmlElement root)
    {
        foreach (var scene in _scenesByType.Values)
            scene.Write(root.AddChild("SceneData"));
    }

    private void Store(BigMapSceneData scene)
    {
        _scenesByType[scene.scene_type] = scene;
        if (cur_scene_type == None)
            cur_scene_type = scene.scene_type;
    }
}
