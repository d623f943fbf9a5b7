using GameEngine.EffectNS;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The points of one type, grouped by cell. Creates an object for each point in a visible cell and reports it to the scripts, whose
/// callbacks may show and hide cells. Effects are played instead of being reported.
/// </summary>
internal sealed class BigMap3DRCNode(RCNode_Type type, AnchorPool anchors)
{
    /// <summary>Points with higher IDs are events.</summary>
    private const int MaxNonEventId = 1000;

    private readonly Dictionary<int, List<MapObjInfo>> _shownObjectsByCell = [];
    private readonly Dictionary<int, List<BigMap3DBasePoint>> _pointsByCell = [];

    /// <summary>
    /// Objects of hidden cells whose removal hasn't been reported yet, and whether to return them to the pool or destroy them.
    /// </summary>
    private readonly Queue<(MapObjInfo Info, bool ReturnsToPool)> _hiddenObjects = [];

    private NodeChangeFunc? _onNodeCreated;
    private NodeChangeFunc? _onNodeRemoved;

    /// <summary>Returns the key of a cell of the overview map. Unlike the world map's RC indices, it is row × 100 + column.</summary>
    public static int GetRCIndex(int row, int col) => col + row * 100;

    public static RCNode_Type GetNodeTypeByID(int node_id) => node_id switch
    {
        > MaxNonEventId => RCNode_Type.RCNode_Event,
        < 0 => RCNode_Type.RCNode_Effect,
        _ => RCNode_Type.RCNode_City,
    };

    public void SetNodeChangeFunc(NodeChangeFunc? create_func, NodeChangeFunc? remove_func) =>
        (_onNodeCreated, _onNodeRemoved) = (create_func, remove_func);

    public void ClearDataDic() => _pointsByCell.Clear();

    /// <summary>Whether the ID belongs to a point of this type. The ID 1000 belongs to no type.</summary>
    public bool CheckDataByID(int node_id) => node_id != MaxNonEventId && GetNodeTypeByID(node_id) == type;

    /// <summary>Adds a point. Returns false if it has another type.</summary>
    public bool PushToDataDic(int row, int col, BigMap3DBasePoint node_data)
    {
        if (!CheckDataByID(node_data.id))
            return false;

        (node_data.row, node_data.col) = (row, col);
        _pointsByCell.GetOrAdd(GetRCIndex(row, col)).Add(node_data);
        return true;
    }

    /// <summary>Shows the points of a cell.</summary>
    public void AddGridObj(int row, int col)
    {
        var key = GetRCIndex(row, col);
        if (!_pointsByCell.TryGetValue(key, out var points) || _shownObjectsByCell.ContainsKey(key))
            return;

        var objects = new List<MapObjInfo>(points.Count);
        _shownObjectsByCell.Add(key, objects);
        foreach (var point in points)
        {
            var anchor = anchors.Take();
            anchor.Transform.LocalPosition = point.Position + point.offset;
            anchor.Transform.LocalScale = Vector3.One;
            anchor.Transform.LocalEulerAngles = new Vector3(0, point.angle, 0);
            anchor.SetActive(true);
            objects.Add(new MapObjInfo(anchor, point is BigMap3DEffectPoint effect ? Play(effect, anchor) : point.id));
            if (type == RCNode_Type.RCNode_Effect)
                continue;

            _onNodeCreated?.Invoke(anchor, point.id);
            if (_shownObjectsByCell.GetValueOrDefault(key) != objects)
                return;
        }
    }

    /// <summary>Hides the points of a cell and returns their objects to the pool.</summary>
    public void DelGridNode(int row, int col)
    {
        if (!_shownObjectsByCell.Remove(GetRCIndex(row, col), out var objects))
            return;

        foreach (var info in objects)
            _hiddenObjects.Enqueue((info, true));
        ReleaseHiddenObjects();
    }

    /// <summary>Hides all cells. <see cref="ReleaseHiddenObjects"/> then destroys their objects.</summary>
    public void RemoveAllNode()
    {
        foreach (var info in _shownObjectsByCell.Values.SelectMany(static objects => objects))
            _hiddenObjects.Enqueue((info, false));
        _shownObjectsByCell.Clear();
    }

    /// <summary>Reports the objects of hidden cells, and then pools or destroys them.</summary>
    public void ReleaseHiddenObjects()
    {
        while (_hiddenObjects.TryDequeue(out var removed))
        {
            var (anchor, id) = removed.Info;
            if (type != RCNode_Type.RCNode_Effect)
                _onNodeRemoved?.Invoke(anchor, id);
            else if (id != 0)
                EffectMgr.instance.RemoveEffectByID(id);

            if (removed.ReturnsToPool)
                anchors.Return(anchor);
            else if (anchor != null)
                anchor.Destroy();
        }
    }

    /// <summary>Adds the IDs of a cell's points that are within range of a position.</summary>
    public void GetNodesByRC(List<int> out_list, int row, int col, Vector3 pos, float range)
    {
        foreach (var point in _pointsByCell.GetValueOrDefault(GetRCIndex(row, col)) ?? [])
        {
            if (Vector3.Distance(point.Position, pos) <= range)
                out_list.Add(point.id);
        }
    }

    /// <summary>Returns the object of a point in a visible cell. Always null for effects.</summary>
    public SceneObject? GetNodeObj(int node_id)
    {
        if (!CheckDataByID(node_id))
            return null;

        if (BigMap3DDataMgr.instance.GetPoint(node_id) is not { } point)
        {
            GameLogger.Error("没有对应的事件数据");
            return null;
        }

        return _shownObjectsByCell.GetValueOrDefault(GetRCIndex(point.row, point.col))?.Find(info => info.Id == node_id).Anchor;
    }

    /// <summary>Plays the point's effect. Returns the ID of the running effect, or 0 if it can't be played.</summary>
    private static int Play(BigMap3DEffectPoint point, SceneObject anchor)
    {
        if (point.effect == "")
            return 0;

        var effect = EffectMgr.instance.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Main, point.effect);
        if (effect == null)
            return 0;

        effect.setPos(anchor.Transform.Position);
        effect.setRotation(anchor.Transform.LocalRotation);
        return effect.uniID;
    }
}

/// <summary>The object of a visible point.</summary>
/// <param name="Id">ID of the point. For an effect, ID of the running effect, or 0.</param>
internal readonly record struct MapObjInfo(SceneObject Anchor, int Id);

/// <summary>The types of points that are shown per cell.</summary>
public enum RCNode_Type
{
    RCNode_City = 0,
    RCNode_Event = 1,
    RCNode_Effect = 2,
    RCNode_MaxType = 3,
}
