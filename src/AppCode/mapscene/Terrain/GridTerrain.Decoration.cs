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
    private readonly Dictionary<int, List<GridObjShowInfo>> _objectsByBlock = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _detailsByBlock = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _roadsByBlock = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _riversByBlock = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _cliffsByBlock = [];
    private readonly Dictionary<int, List<GridObjShowInfo>> _borderCloudsByBlock = [];

    private readonly Stack<List<GridObjShowInfo>> _freeDecorationLists = [];

    private SceneObject? _objectRoot;
    private DecorationPool _decorationPool = null!;

    /// <summary>How many trees are shown: 0 for none, 1 for half of them, 2 for all.</summary>
    private int _objectDensity = 2;

    public void SetTerrainObjLevel(int level)
    {
        _objectDensity = level;
        RefrashObj();
    }

    private void InitObjects(SceneObject parent)
    {
        _objectRoot = AddNode("obj_base", parent);
        _objectRoot.Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER);
        _decorationPool = new DecorationPool(_objectRoot);
        GridSceneScale.instance.InitBindNode(parent.Transform, _isEditorMode);
        GridTemplateItemMgr.instance.InitBindNode(_attach_root!.Transform);
        PrewarmRivers();
    }

    private void AddDecorations(int blockKey, int row, int col)
    {
        if (Map == null)
            return;

        AddDetails(blockKey, Map);
        AddRoads(blockKey, Map);
        AddRivers(blockKey, Map);
        AddCliffs(blockKey, Map);
        AddObjects(blockKey, Map);
        AddBorderCloud(blockKey, row, col, Map);
    }

    private void RemoveDecorations(int blockKey)
    {
        RemoveDecorations(_detailsByBlock, blockKey);
        RemoveDecorations(_roadsByBlock, blockKey);
        RemoveDecorations(_riversByBlock, blockKey);
        RemoveDecorations(_cliffsByBlock, blockKey);
        RemoveDecorations(_objectsByBlock, blockKey);
        RemoveDecorations(_borderCloudsByBlock, blockKey);
    }

    /// <summary>Returns a block's decoration to the pool.</summary>
    private void RemoveDecorations(Dictionary<int, List<GridObjShowInfo>> decorationsByBlock, int blockKey)
    {
        if (!decorationsByBlock.Remove(blockKey, out var decorations))
            return;

        foreach (var decoration in decorations)
        {
            if (decoration.start_load)
                decoration.Destroy();
            else
                _decorationPool.Return(decoration);
        }

        decorations.Clear();
        _freeDecorationLists.Push(decorations);
    }

    /// <summary>Replaces the visible decoration when the season changes.</summary>
    private void RefreshSeasonalDecorations()
    {
        List<GridObjShowInfo> previous = [];
        foreach (var decorationsByBlock in new[] { _objectsByBlock, _detailsByBlock, _roadsByBlock })
        {
            previous.AddRange(decorationsByBlock.Values.SelectMany(static decorations => decorations));
            decorationsByBlock.Clear();
        }

        _decorationPool.ChangeSeason(previous, () =>
        {
            _reportedResourceBlocks.Clear();
            _reportedStateBlocks.Clear();
            RefrashObj();
        });
    }

    private List<GridObjShowInfo> AddDecorationList(Dictionary<int, List<GridObjShowInfo>> decorationsByBlock, int blockKey) =>
        decorationsByBlock[blockKey] = _freeDecorationLists.TryPop(out var free) ? free : [];

    private void AddDetails(int blockKey, GridSceneData map)
    {
        if (!map.grid_rcdetail_dic.TryGetValue(blockKey, out var details))
            return;

        var decorations = AddDecorationList(_detailsByBlock, blockKey);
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

    private void AddRoads(int blockKey, GridSceneData map)
    {
        if (!map.grid_rcroad_dic.TryGetValue(blockKey, out var roads))
            return;

        var decorations = AddDecorationList(_roadsByBlock, blockKey);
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

    private void AddRivers(int blockKey, GridSceneData map)
    {
        if (!_ground.UsesRiverObjects || !map.grid_rcriver_dic.TryGetValue(blockKey, out var rivers))
            return;

        var decorations = AddDecorationList(_riversByBlock, blockKey);
        foreach (var (square, river) in rivers)
        {
            if (river.link_type != 0 && !river.link_main)
                continue;

            var shape = river.link_type != 0 ? river.link_type : river.sub_type;
            var id = river.link_type != 0 ? GetLinkedRiverKey(shape) : UID_RANGE_RIVER + 10 * shape + river.level_type;
            var decoration = _decorationPool.Take(id, GetRiverAsset(shape), LayerType.LAYER_DEFAULT);
            Place(decoration, river.sub_type, GetSquareCorner(square) + s_squareCenter);
            decorations.Add(decoration);
        }
    }

    private void AddCliffs(int blockKey, GridSceneData map)
    {
        if (!map.grid_rccliff_dic.TryGetValue(blockKey, out var cliffs))
            return;

        var decorations = AddDecorationList(_cliffsByBlock, blockKey);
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

    private void AddObjects(int blockKey, GridSceneData map)
    {
        if (!map.grid_rcobj_dic.TryGetValue(blockKey, out var objects))
            return;

        var decorations = AddDecorationList(_objectsByBlock, blockKey);
        var otherCount = 0;
        foreach (var item in objects)
        {
            // Map files and the map editor's scripts may contain unknown types.
            if (item.path_type >= GridSceneDefine.obj_type_define.Length)
                continue;

            if (item.path_type != MountainPathType && (_objectDensity == 0 || (otherCount++ % 2 == 1 && _objectDensity == 1)))
                continue;

            var square = HexCoordinates.WorldToRenderRC(item.pos);
            var hasSnow = map.GetRenderData(square.x, square.y).IsSnowLayer();
            var asset = new DecorationAsset(
                GridSceneDefine.obj_type_define[item.path_type], item.sub_type, "加载场景物体失败:{4}-{0}-{2}-{3}",
                Season: _season, HasSnow: hasSnow, PathType: item.path_type);
            var id = (item.path_type << 8) + item.sub_type + (hasSnow ? UID_RANGE_SNOWOBJ : 0);
            var decoration = _decorationPool.Take(id, asset, LayerType.MAPOBJECT_LAYER);
            Place(decoration, item.obj_uid, item.pos);
            decorations.Add(decoration);
        }
    }

    /// <summary>Adds a cloud to a block at the edge of the valid area. At the edge of the whole map, the cloud is farther out.</summary>
    private void AddBorderCloud(int blockKey, int row, int col, GridSceneData map)
    {
        if (!map.grid_rcedge_dic.Contains(blockKey))
            return;

        var decorations = AddDecorationList(_borderCloudsByBlock, blockKey);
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
