using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// The overview map, controlled by scripts: opens a map, moves and zooms the view, reports cities and events that come into view, and finds
/// positions and routes. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class BigMap3D
{
    private static readonly SessionSingleton<BigMap3D> s_instance = new(static () => new BigMap3D(), static map => map.Destroy());

    private readonly BigMap3DSceneHelper _scenery = new();
    private readonly AnchorPool _anchors = new();
    private readonly BigMap3DRCNode[] _nodesByType;
    private SceneObject? _root;
    private SceneObject? _clickLayer;
    private bool _areSettingsApplied;

    /// <summary>Whether the scripts opened the map and haven't closed it since. It may still be waiting for its data.</summary>
    private bool _isOpenRequested;

    /// <summary>ID of the point at which the view starts, or 0.</summary>
    private int _startPointId;

    private BigMap3D()
    {
        _nodesByType =
        [
            new(RCNode_Type.RCNode_City, _anchors), new(RCNode_Type.RCNode_Event, _anchors), new(RCNode_Type.RCNode_Effect, _anchors),
        ];
        GameLogger.Info("BigMap3D instance!!!");
    }

    public static BigMap3D instance => s_instance.Value;

    /// <summary>Null until the map is first used.</summary>
    internal static BigMap3D? InstanceOrNull => s_instance.ValueOrNull;

    /// <summary>-1 until a map is opened.</summary>
    public int scene_type { get; private set; } = -1;

    public SceneObject? root => _root != null ? _root : null;

    public bool is_open { get; private set; }

    private static BigMap3DDataMgr Data => BigMap3DDataMgr.instance;

    /// <summary>Shows a map, now or as soon as its data is loaded.</summary>
    /// <param name="start_node">ID of the point at which the view starts. If 0, the view keeps its position.</param>
    /// <param name="open_ready_func">
    /// Called once, when the map becomes visible. Every opening resets the light, so change it in this callback. Replaces an earlier callback
    /// that is still waiting.
    /// </param>
    public void Open(int scene_type, int start_node, Action? open_ready_func)
    {
        _startPointId = start_node;
        if (scene_type != this.scene_type)
        {
            Close();
            _areSettingsApplied = false;
            this.scene_type = scene_type;
        }

        _isOpenRequested = true;
        _scenery.open_ready_func = open_ready_func;
        Data.SetCurSceneType(scene_type);
        if (!Data.start_load)
            Data.LoadFullData(FinishOpening, loadFromXML: false);
        else if (Data.loadcomplete)
            FinishOpening();
    }

    /// <summary>Hides the map, but keeps it for the next opening. Also cancels an opening that is still waiting for data.</summary>
    public void Close()
    {
        _isOpenRequested = false;
        if (!is_open)
            return;

        is_open = false;
        _scenery.Close(clear_res: false);
        RemoveAllNode();
        if (_root != null)
            _root.SetActive(false);
    }

    /// <summary>Releases everything that belongs to the maps.</summary>
    public void Destroy()
    {
        BigMap3DPathFinder.ClearCityLink();
        Close();
        _scenery.Destroy();
        _anchors.Clear();
        _areSettingsApplied = false;
        if (_root != null)
            _root.Destroy();
        (_root, _clickLayer) = (null, null);
    }

    /// <summary>Sets the callbacks for cities and events that come into view or leave it.</summary>
    public void SetNodeChangeFunc(
        NodeChangeFunc? city_create_func, NodeChangeFunc? city_remove_func, NodeChangeFunc? event_create_func,
        NodeChangeFunc? event_remove_func)
    {
        _nodesByType[(int)RCNode_Type.RCNode_City].SetNodeChangeFunc(city_create_func, city_remove_func);
        _nodesByType[(int)RCNode_Type.RCNode_Event].SetNodeChangeFunc(event_create_func, event_remove_func);
    }

    /// <summary>Called once per frame, after all regular updates.</summary>
    [LuaVisible(false)]
    public void lateUpdate()
    {
        HandleScreenResize();
        _scenery.UpdateRCObj();
    }

    /// <summary>Returns the object of a city or event in view.</summary>
    public SceneObject? GetNodeObj(int node_id) => _nodesByType[(int)BigMap3DRCNode.GetNodeTypeByID(node_id)].GetNodeObj(node_id);

    /// <summary>Returns the IDs of all points of the same type within range of a point, including its own.</summary>
    public int[] GetRangeNodeList(int node_id, float range)
    {
        if (Data.GetPoint(node_id) is not { } point)
            return [];

        var found = new List<int>();
        var nodes = _nodesByType[(int)BigMap3DRCNode.GetNodeTypeByID(node_id)];
        var (position, extent) = (point.Position, new Vector3(range));
        var ((firstRow, firstCol), (lastRow, lastCol)) = (GetPosRC(position - extent), GetPosRC(position + extent));
        for (var row = Math.Max(0, firstRow); row <= Math.Min(CellsPerSide - 1, lastRow); row++)
        {
            for (var col = Math.Max(0, firstCol); col <= Math.Min(CellsPerSide - 1, lastCol); col++)
                nodes.GetNodesByRC(found, row, col, position, range);
        }

        return [.. found];
    }

    /// <summary>Converts fractions of the map, starting at its lower left corner, to x and z in the world.</summary>
    public Vector2 GetMapPos(float x_per, float y_per) => new Vector2(_mapBounds.X, _mapBounds.Y) + MapSize * new Vector2(x_per, y_per);

    /// <summary>Converts x and z in the world to fractions of the map. Zero until the data is loaded.</summary>
    public Vector2 GetMapPer(float x, float y) => Data.loadcomplete ? ToMapFraction(_mapBounds, x, y) : Vector2.Zero;

    /// <summary>Returns the visible fraction of the map per axis.</summary>
    public Vector2 GetMapViewPer() => Data.loadcomplete ? _viewSize / MapSize : Vector2.Zero;

    public Vector3 GetCityPos(int city_id) => Data.loadcomplete ? Data.GetCityPoint(city_id)?.Position ?? Vector3.Zero : Vector3.Zero;

    public Vector2 GetCityPosPer(int city_id)
    {
        var position = GetCityPos(city_id);
        return GetMapPer(position.X, position.Z);
    }

    /// <summary>Returns a city's position as fractions of its map, which needn't be the open one.</summary>
    public Vector2 GetCityPointPer(int city_id, int scene_type)
    {
        var current = Data.cur_scene_type;
        if (scene_type == current)
            return GetCityPosPer(city_id);

        Data.SetCurSceneType(scene_type);
        var (bound, position) = (Data.baseInfo.main_bound, Data.GetCityPoint(city_id)?.Position ?? Vector3.Zero);
        Data.SetCurSceneType(current);
        return ToMapFraction(bound, position.X, position.Z);
    }

    /// <summary>Returns one of the positions around a city, or the city's own position if there is none with that index.</summary>
    public Vector3 GetCitySurroundPos(int city_id, int sur_order)
    {
        if (!Data.loadcomplete || Data.GetCityPoint(city_id) is not { } city)
            return Vector3.Zero;

        return sur_order >= 0 && sur_order < city.surround_pos_list.Count ? city.surround_pos_list[sur_order] : city.Position;
    }

    private void FinishOpening()
    {
        if (!_isOpenRequested)
            return;

        ApplyMapSettings();
        AssignPointsToCells();
        InitRoot();
        is_open = true;
        _scenery.StartLoad(scene_type);
        InitStartPos();
        BigMap3DPathFinder.GetCurrentInstance().InitAllCityLink();
        _scenery.EndOpening();
    }

    private void InitRoot()
    {
        if (_root == null)
        {
            _root = new SceneObject("BigMap3D");
            _anchors.Parent = AddChild("ObjContainer").Transform;
            _scenery.scene_root = AddChild("SceneContainer").Transform;
        }

        if (_clickLayer == null)
        {
            _clickLayer = AddChild("ClickLayer");
            _clickLayer.Layer = Layers.IndexOf(LayerType.LAYER_GROUND);
            _clickLayer.AddComponent<BoxCollider>();
        }

        _clickLayer.Transform.LocalPosition = new Vector3(0, click_layer_height, 0);
        var plane = _clickLayer.GetComponent<BoxCollider>()!;
        plane.Center = new Vector3(_mapBounds.X + _mapBounds.Z, 0, _mapBounds.Y + _mapBounds.W) / 2;
        plane.Size = new Vector3(MapSize.X, 0.3f, MapSize.Y);
        _root.SetActive(true);
    }

    private SceneObject AddChild(string name)
    {
        var child = new SceneObject(name);
        child.Transform.SetParent(_root!.Transform, keepWorldPosition: false);
        return child;
    }

    private void InitStartPos()
    {
        if (_startPointId != 0)
            SetPos(BigMap3DPathFinder.GetNodePos(_startPointId).AsVector3());
        else
            SetPos(_requestedLookPoint);
    }

    private static Vector2 ToMapFraction(Vector4 bounds, float x, float z) =>
        new((x - bounds.X) / (bounds.Z - bounds.X), (z - bounds.Y) / (bounds.W - bounds.Y));
}
