using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The detail objects that replace the map's own ones during a zoom: ground, border edges and buildings of the zoomed cell and its
// neighbors. A battle only has the ground and the building of the zoomed cell.
public sealed partial class GridSceneScale
{
    private const int GroundDetailType = 1;
    private const int BorderDetailType = 2;
    private const int BattleGroundDetailType = 11;
    private const int BattleBuildingDetailType = 13;

    /// <summary>The lowest ID of a building. For lower IDs from the scripts, a cell gets borders, but no building.</summary>
    private const int MinBuildingId = 300_000_000;

    private const int NoBuilding = -1;

    /// <summary>Passed instead of a direction for the zoomed cell itself.</summary>
    private const int Center = -1;

    // Types of ground details. Type 2 is reserved for water and some battles, so land with terrain type 2 uses type 1.
    private const int DefaultGroundType = 1;
    private const int WaterGroundType = 2;

    // For each edge of a cell, the shape of its border and the offset from the cell's center.
    private static readonly int[] s_borderShapes = [3, 1, 2, 3, 1, 2];
    private static readonly Vector3[] s_borderOffsets =
        [new(2, 0, 0.9f), new(0, 0, 2), new(-2, 0, 0.9f), new(-2, 0, -0.9f), new(0, 0, -2), new(2, 0, -0.9f)];

    private readonly SubObjectPool _pool = new();
    private readonly Dictionary<Vector2i, GridObjScaleItem> _groundDetails = [];
    private readonly Dictionary<(Vector2i Cell, int Edge), GridObjScaleItem> _borderDetails = [];
    private readonly Dictionary<Vector2i, GridObjScaleItem> _buildingDetails = [];

    /// <summary>Whether the details are shown and the map's own objects are hidden.</summary>
    private bool _showsDetails;

    /// <summary>The parent of the details, which is scaled during the zoom.</summary>
    internal SceneObject? bind_node { get; private set; }

    internal int season_id { get; private set; }

    /// <summary>Sets the season. Existing details keep their models until the new ones are loaded.</summary>
    public void SetSeason(int season_id)
    {
        if (season_id == this.season_id)
            return;

        this.season_id = season_id;
        _pool.Clear();
    }

    internal SubObjShowInfo TakePart(int cache_id, SceneObject parent) => _pool.Take(cache_id, parent);

    internal void ReturnPart(SubObjShowInfo part) => _pool.Return(part, bind_node);

    /// <summary>The position of a cell's details, relative to <see cref="bind_node"/>.</summary>
    internal Vector3 GetLocalPos(Vector2i rc) => HexCoordinates.RCToWorld(rc.x, rc.y) - _zoomedCellPosition;

    /// <summary>Whether a state is one of the two types of water, or the sea outside all states.</summary>
    internal static bool IsWater(int state, int subState) =>
        state is TerritoryOverlay.FirstWaterState or TerritoryOverlay.SecondWaterState || (state == 0 && subState == 1);

    private void SetDetailsVisible(bool visible)
    {
        if (visible == _showsDetails)
            return;

        _showsDetails = visible;
        GridScene.instance.SetAttachRootShow(!visible);
        if (visible)
            AddDetails();
        else
            RemoveDetails();
        EventDispatcher.TriggerEvent(ModelChangeEvent);
    }

    /// <summary>Sets the cell to zoom into; (0, 0) for none.</summary>
    private void SetZoomedCell(Vector2i cell)
    {
        _zoomedCell = cell;
        _zoomedCellPosition = cell == Vector2i.zero ? Vector3.Zero : HexCoordinates.RCToWorld(cell.x, cell.y);
        GridScene.instance.SetScaleRootPos(_zoomedCellPosition);
        if (!_showsDetails)
            return;

        RemoveDetails();
        if (cell != Vector2i.zero)
            AddDetails();
    }

    private void AddDetails()
    {
        if (_cityBattleType != 0)
        {
            CreateBattleDetails(_zoomedCell);
            return;
        }

        CreateCellDetails(_zoomedCell, Center);
        for (var direction = 0; direction < HexShape.SideCount; direction++)
            CreateCellDetails(HexNeighbors.GetNeighbourRC(_zoomedCell, direction), direction);
    }

    private void RemoveDetails()
    {
        foreach (var item in _groundDetails.Values)
            item.Dispose();
        foreach (var item in _borderDetails.Values)
            item.Dispose();
        foreach (var item in _buildingDetails.Values)
            item.Dispose();
        _groundDetails.Clear();
        _borderDetails.Clear();
        _buildingDetails.Clear();
    }

    private void CreateBattleDetails(Vector2i cell)
    {
        var (kind, variant) = (_cityBattleType / 100, _cityBattleType % 100);
        var ground = kind == 2 ? WaterGroundType : GetGroundType(cell);
        Create(_groundDetails, cell, cell, Vector3.Zero,
            ImportUid.GetImportUID(BattleGroundDetailType, ImportUid.GetTBDirUID(ground, variant)));
        Create(_buildingDetails, cell, cell, Vector3.Zero,
            ImportUid.GetImportUID(BattleBuildingDetailType, ImportUid.GetTBDirUID(kind, variant)));
    }

    /// <param name="direction">The direction from the zoomed cell, or <see cref="Center"/>.</param>
    private void CreateCellDetails(Vector2i cell, int direction)
    {
        var isWater = IsWaterCell(cell);
        var building = GetRCItemUid(cell);
        Create(_groundDetails, cell, cell, Vector3.Zero,
            ImportUid.GetImportUID(GroundDetailType, ImportUid.GetTBDirUID(isWater ? WaterGroundType : GetGroundType(cell), 1)));
        if (building >= 0 && !isWater)
            CreateBorders(cell, direction);
        if (building >= MinBuildingId)
            Create(_buildingDetails, cell, cell, Vector3.Zero, building);
    }

    /// <summary>
    /// Creates all borders of the zoomed cell. A neighbor only gets the two next to the edge that it shares with the zoomed cell. Borders
    /// that exist already are skipped.
    /// </summary>
    private void CreateBorders(Vector2i cell, int direction)
    {
        for (var edge = 0; edge < HexShape.SideCount; edge++)
        {
            var isNeeded = direction == Center || edge == (direction + 4) % HexShape.SideCount || edge == (direction + 2) % HexShape.SideCount;
            if (!isNeeded || _borderDetails.ContainsKey((HexNeighbors.GetNeighbourRC(cell, edge), HexShape.GetOppositeEdge(edge))))
                continue;

            Create(_borderDetails, (cell, edge), cell, s_borderOffsets[edge],
                ImportUid.GetImportUID(BorderDetailType, ImportUid.GetTBDirUID(s_borderShapes[edge], 1)));
        }
    }

    /// <summary>Creates a detail object, or its fallback if it isn't defined. Does nothing if there is no fallback either.</summary>
    private void Create<TKey>(Dictionary<TKey, GridObjScaleItem> items, TKey key, Vector2i rc, Vector3 offset, int import_uid) where TKey : notnull
    {
        var data = GridScaleItemDataMgr.instance;
        if (data.CheckItemUIDWithDefault(import_uid) is not 0 and var uid && !items.ContainsKey(key))
            items.Add(key, new GridObjScaleItem(this, rc, offset, data.GetItemInfo(uid)!));
    }

    private static int GetGroundType(Vector2i cell) =>
        GridScene.instance.GetRCRenderLayer(cell.x, cell.y) is not WaterGroundType and var ground ? ground : DefaultGroundType;

    /// <summary>Whether a cell is water and therefore has no border.</summary>
    private static bool IsWaterCell(Vector2i cell)
    {
        GridScene.instance.GetRCState(cell.x, cell.y, out var state, out var subState);
        return IsWater(state, subState);
    }

    /// <summary>Gets the ID of the building on a cell from the scripts; negative if there is none.</summary>
    private static int GetRCItemUid(Vector2i rc) =>
        LuaScriptMgr.CallFunctionSafely("GridSceneMgr.GetRCItemUID", rc.x, rc.y) is [double uid, ..]
            ? DeterministicMath.Truncate(uid)
            : NoBuilding;

    private void ScaleDetails()
    {
        var buildingPercent = GetScalePercent(_viewDistance, OBJ_END_SCALE_DIST);
        var groundPercent = GetScalePercent(_viewDistance, OBJ_END_SCALE_DIST / 2);
        foreach (var item in _groundDetails.Values)
            item.SetScalePercent(groundPercent);
        foreach (var item in _borderDetails.Values)
            item.SetScalePercent(groundPercent);
        foreach (var item in _buildingDetails.Values)
            item.SetScalePercent(buildingPercent);
    }

    private void UpdateDetails()
    {
        foreach (var item in _groundDetails.Values)
            item.Update();
        foreach (var item in _borderDetails.Values)
            item.Update();
        foreach (var item in _buildingDetails.Values)
            item.Update();
    }
}
