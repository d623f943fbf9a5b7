using System.Globalization;
using GameEngine.Utils;
using static GameEngine.SceneNS.DecorationPool;

namespace GameEngine.SceneNS;

// The decoration of the blocks in view: mountains, trees, roads, rivers, cliffs, small details, and clouds at the map's border.
internal sealed partial class GridTerrain
{
    /// <summary>The height of flat models, which the ground would hide otherwise.</summary>
    private const float FlatModelHeight = 0.3f;

    private const int MountainPathType = 1;

    // The decoration in view, by the key of its block.
    private readonly Dictionary<int, List<GridObjShowInfo>> _objects = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _details = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _roads = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _rivers = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _cliffs = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _borderClouds = [];

    private readonly Stack<List<GridObjShowInfo>> _freeLists = [];

    private SceneObject? _objectRoot;
    private DecorationPool _decorationPool = null!;

    /// <summary>0 shows mountains only, 1 also half of the other objects, 2 everything.</summary>
    private int _objLevel = 2;

    public void SetTerrainObjLevel(int level)
    {
        _objLevel = level;
        RefrashObj();
    }

    private void InitObjects(SceneObject parent)
    {
        _objectRoot = AddNode("obj_base", parent);
        _objectRoot.Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER);
        _decorationPool = new DecorationPool(_objectRoot);
        GridSceneScale.instance.InitBindNode(parent.Transform, _isEditor);
        GridTemplateItemMgr.instance.InitBindNode(_attach_root!.Transform);
        PrewarmRivers();
    }

    private void AddDecorations(int key, int row, int col)
    {
        if (Map == null)
            return;

        AddDetails(key, Map);
        AddRoads(key, Map);
        AddRivers(key, Map);
        AddCliffs(key, Map);
        AddObjects(key, Map);
        AddBorderCloud(key, row, col, Map);
    }

    private void RemoveDecorations(int key)
    {
        RemoveDecorations(_details, key);
        RemoveDecorations(_roads, key);
        RemoveDecorations(_rivers, key);
        RemoveDecorations(_cliffs, key);
        RemoveDecorations(_objects, key);
        RemoveDecorations(_borderClouds, key);
    }

    /// <summary>Returns a block's decoration to the pool.</summary>
    private void RemoveDecorations(Dictionary<int, List<GridObjShowInfo>> decorationsByBlock, int key)
    {
        if (!decorationsByBlock.Remove(key, out var decorations))
            return;

        foreach (var decoration in decorations)
        {
            if (decoration.start_load)
                decoration.Destroy();
            else
                _decorationPool.Return(decoration);
        }

        decorations.Clear();
        _freeLists.Push(decorations);
    }

    /// <summary>Replaces the visible decoration when the season changes.</summary>
    private void RefreshSeasonalDecorations()
    {
        List<GridObjShowInfo> previous = [];
        foreach (var decorationsByBlock in new[] { _objects, _details, _roads })
        {
            previous.AddRange(decorationsByBlock.Values.SelectMany(static decorations => decorations));
            decorationsByBlock.Clear();
        }

        _decorationPool.ChangeSeason(previous, () =>
        {
            _reportedResources.Clear();
            _reportedStates.Clear();
            RefrashObj();
        });
    }

    /// <summary>Adds an empty list for a block's decoration.</summary>
    private List<GridObjShowInfo> AddList(Dictionary<int, List<GridObjShowInfo>> decorationsByBlock, int key) =>
        decorationsByBlock[key] = _freeLists.TryPop(out var free) ? free : [];

    private void AddDetails(int key, GridSceneData map)
    {
        if (!map.grid_rcdetail_dic.TryGetValue(key, out var details))
            return;

        var decorations = AddList(_details, key);
        foreach (var detail in details)
        {
            var asset = new DecorationAsset(GridSceneDefine.MAIN_TYPE_DIBIAO, detail.detail_type, "加载地表物体失败:{0}_{2}", Season: _season);
            var decoration = _decorationPool.Take(UID_RANGE_DETAIL + detail.detail_type, asset, LayerType.LAYER_DEFAULT);
            var offset = new Vector3(detail.x_delta / 100f, FlatModelHeight, detail.y_delta / 100f);
            var scale = detail.scale_fix / 100f;
            Place(decoration, detail.detail_type, HexCoordinates.RCIndexToWorld(detail.rc_index) + offset);
            decoration.obj.Transform.LocalScale = new Vector3(scale, 1, scale);
            decoration.obj.Transform.LocalEulerAngles = new Vector3(0, detail.rot_fix, 0);
            decorations.Add(decoration);
        }
    }

    private void AddRoads(int key, GridSceneData map)
    {
        if (!map.grid_rcroad_dic.TryGetValue(key, out var roads))
            return;

        var decorations = AddList(_roads, key);
        foreach (var (square, road) in roads)
        {
            // Linked squares share one model, which is on their main square.
            if (road.link_type != 0 && !road.link_main)
                continue;

            var shape = road.link_type != 0 ? road.link_type : road.sub_type;
            var asset = new DecorationAsset(GridSceneDefine.MAIN_TYPE_ROAD, shape, "加载道路失败:{0}", Season: _season);
            var decoration = _decorationPool.Take(
                (road.link_type != 0 ? UID_RANGE_ROAD_LINK : UID_RANGE_ROAD) + 1 + 10 * shape, asset, LayerType.LAYER_DEFAULT);
            Place(decoration, road.sub_type, GetSquareCorner(square) + new Vector3(0, FlatModelHeight, 0));
            decorations.Add(decoration);
        }
    }

    private void AddRivers(int key, GridSceneData map)
    {
        if (!_ground.UsesRivers || !map.grid_rcriver_dic.TryGetValue(key, out var rivers))
            return;

        var decorations = AddList(_rivers, key);
        foreach (var (square, river) in rivers)
        {
            if (river.link_type != 0 && !river.link_main)
                continue;

            var shape = river.link_type != 0 ? river.link_type : river.sub_type;
            var id = river.link_type != 0 ? GetLinkedRiverId(shape) : UID_RANGE_RIVER + 10 * shape + river.level_type;
            var decoration = _decorationPool.Take(id, GetRiverAsset(shape), LayerType.LAYER_DEFAULT);
            Place(decoration, river.sub_type, GetSquareCorner(square) + s_squareCenter);
            decorations.Add(decoration);
        }
    }

    private void AddCliffs(int key, GridSceneData map)
    {
        if (!map.grid_rccliff_dic.TryGetValue(key, out var cliffs))
            return;

        var decorations = AddList(_cliffs, key);
        foreach (var (square, cliff) in cliffs)
        {
            if (cliff.link_type != 0 && !cliff.link_main)
                continue;

            var (shape, level, id) = cliff.link_type != 0
                ? (cliff.link_type, 1, UID_RANGE_CLIFF_LINK + cliff.link_type)
                : (cliff.sub_type, cliff.level, UID_RANGE_CLIFF + 10 * cliff.sub_type + cliff.level);
            var asset = new DecorationAsset(GridSceneDefine.MAIN_TYPE_CLIFF, shape, "加载高地失败:{0}-{1}-{2}", level, _season);
            var decoration = _decorationPool.Take(id, asset, LayerType.LAYER_DEFAULT);
            Place(decoration, cliff.sub_type, GetSquareCorner(square) + s_squareCenter);
            decorations.Add(decoration);
        }
    }

    private void AddObjects(int key, GridSceneData map)
    {
        if (!map.grid_rcobj_dic.TryGetValue(key, out var objects))
            return;

        var decorations = AddList(_objects, key);
        var otherCount = 0;
        foreach (var item in objects)
        {
            // Map files and the map editor's scripts may contain unknown types.
            if (item.path_type >= GridSceneDefine.obj_type_define.Length)
                continue;

            if (item.path_type != MountainPathType && (_objLevel == 0 || (otherCount++ % 2 == 1 && _objLevel == 1)))
                continue;

            var square = HexCoordinates.WorldToRenderRC(item.pos);
            var hasSnow = map.GetRenderData(square.x, square.y).IsSnowLayer();
            var asset = new DecorationAsset(
                GridSceneDefine.obj_type_define[item.path_type], item.sub_type, "加载场景物体失败:{4}-{0}-{2}-{3}",
                Season: _season, HasSnow: hasSnow, PathType: item.path_type);
            var id = 100 * item.path_type + item.sub_type + (hasSnow ? UID_RANGE_SNOWOBJ : 0);
            var decoration = _decorationPool.Take(id, asset, LayerType.MAPOBJECT_LAYER);
            Place(decoration, item.obj_uid, item.pos);
            decorations.Add(decoration);
        }
    }

    /// <summary>Adds a cloud to a block at the edge of the valid area. At the edge of the whole map, the cloud is farther out.</summary>
    private void AddBorderCloud(int key, int row, int col, GridSceneData map)
    {
        if (!map.grid_rcedge_dic.Contains(key))
            return;

        var decorations = AddList(_borderClouds, key);
        const int size = GridSceneDefine.obj_update_rc;
        var position = HexCoordinates.RCToWorld(row * size, col * size);
        if (map is { r_limit_arr: { } rows, c_limit_arr: { } cols } && row < rows.Length && col < cols.Length)
        {
            var last = GridSceneDefine.SCENE_WH_SIZE / size - 1;
            if (rows[row].x < col && col < rows[row].y)
            {
                position.Z += cols[col].x == row && row <= 1 ? -GridScene.BottomEdgeMargin
                    : cols[col].y == row && row >= last ? GridScene.TopEdgeMargin : 0;
            }

            if (cols[col].x < row && row < cols[col].y)
            {
                position.X += rows[row].x == col && col <= 1 ? -GridScene.LeftEdgeMargin
                    : rows[row].y == col && col >= last ? GridScene.RightEdgeMargin : 0;
            }
        }

        var asset = new DecorationAsset(GridSceneDefine.MAIN_TYPE_OTHER, 1, "加载边界云失败");
        var decoration = _decorationPool.Take(UID_RANGE_EDGE, asset, LayerType.MAPOBJECT_LAYER);
        Place(decoration, "edge", position);
        decorations.Add(decoration);
    }

    private static Vector3 GetSquareCorner(int square)
    {
        GridSceneDefine.GetRC(square, out var row, out var col);
        return HexCoordinates.RenderRCToWorld(row, col);
    }

    private static void Place(GridObjShowInfo decoration, int name, Vector3 position) =>
        Place(decoration, name.ToString(CultureInfo.InvariantCulture), position);

    private static void Place(GridObjShowInfo decoration, string name, Vector3 position)
    {
        decoration.obj.Name = name;
        decoration.obj.Transform.LocalPosition = position;
    }
}
