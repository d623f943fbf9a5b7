namespace GameEngine.SceneNS;

/// <summary>
/// Stores how costly each cell is for each faction. Static weights come from immobile map items, dynamic ones from armies, and
/// predetermined ones from armies that are about to enter the cell. Where several overlap, the largest counts. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class HexGridWeightMgr
{
    /// <summary>The weight of a cell without items and armies.</summary>
    public const int SPACE_WEIGHT = 50;

    /// <summary>The minimum weight of cells that can't be entered.</summary>
    public const int CANT_WALK_WEIGHT = 1000;

    /// <summary>
    /// Maximum time to wait until another army leaves the next cell, in the scripts' unit. If it takes longer, the army needs another path.
    /// </summary>
    private const float MaxWaitTime = 5;

    private const string ClosedCellColor = "#FF0000FF";

    /// <summary>High enough that the terrain and the colored fields on it don't hide the labels.</summary>
    private const float LabelElevation = 0.5f;

    private static HexGridWeightMgr? s_instance;
    private static readonly CellWeights s_staticWeights = new();
    private static readonly CellWeights s_dynamicWeights = new();

    private readonly Dictionary<int, HexGridStaticWeightInfo> _staticItemsByCenter = [];

    /// <summary>The center of each cell's item. Entries of deleted items may remain, and apply to new items with the same center.</summary>
    private readonly Dictionary<int, int> _itemCentersByCell = [];

    // The factions and cells whose weights the current operation has changed.
    private readonly HashSet<double> _changedFactions = [];

    private readonly HashSet<int> _changedCells = [];

    /// <summary>The cells whose armies have changed since the last update of the weights.</summary>
    private readonly HashSet<int> _changedArmyCells = [];

    /// <summary>Debug labels with the weights of cells for one faction. Cells with the default weight have no label.</summary>
    private readonly Dictionary<int, WorldText> _labelsByCell = [];

    private SceneObject? _labelRoot;
    private double _labelFactionId;

    private HexGridWeightMgr()
    {
    }

    public static HexGridWeightMgr instance => s_instance ??= new HexGridWeightMgr();

    public static int GetHexGridWeight(int rc_index, double faction_id)
    {
        var weight = GetHexGridStaticWeight(rc_index, faction_id);
        return weight < CANT_WALK_WEIGHT ? Math.Max(weight, GetHexGridDynamicWeight(rc_index, faction_id)) : weight;
    }

    public static bool GetCanWalk(int rc_index, double faction_id) =>
        GetCanWalkWithoutPredetermine(rc_index, faction_id) && GetHexGridPredetermineCanWalk(rc_index, faction_id);

    /// <summary>Whether a cell can be entered. Armies that are about to enter it are ignored.</summary>
    public static bool GetCanWalkWithoutPredetermine(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    public void ClearAllHexGridWeight()
    {
        ClearAllStaticGridWeight();
        ClearAllDynamicGridWeight();
    }

    public static int GetHexGridStaticWeight(int rc_index, double faction_id) =>
        s_staticWeights.Get(rc_index, faction_id);

    public static bool GetCanWalk_Static(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridStaticWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    public void InitHexGridStaticWeight(List<HexGridStaticWeightInfo> list)
    {
        ClearAllStaticGridWeight();
        foreach (var record in list)
            Add(record);
        NotifyWeightChanges();
    }

    /// <summary>Adds an item, or replaces the item with the same center. The weights of its cells can increase, but not decrease.</summary>
    public void SetHexGridStaticWeight(HexGridStaticWeightInfo record)
    {
        Add(record);
        NotifyWeightChanges();
    }

    /// <summary>Removes an item and all weights of its cells, including those of overlapping items.</summary>
    public void DelHexGridStaticWeight(int center_rc)
    {
        if (!_staticItemsByCenter.Remove(center_rc, out var record))
        {
            GameConsole.Error($"【DelHexGridStaticWeight】尝试删除不存在的静态权重信息, center_rc = {center_rc}");
            return;
        }

        foreach (var cell in record.OccupiedCells)
            s_staticWeights.Remove(cell);
        foreach (var cell in record.Link_RC ?? [])
            _itemCentersByCell.Remove(cell);
    }

    public void ClearAllStaticGridWeight()
    {
        _staticItemsByCenter.Clear();
        s_staticWeights.Clear();
    }

    /// <summary>Returns every cell occupied by the item on this cell; null if there is no item.</summary>
    public HashSet<int>? GetAllLinkRC_Static(int rc) =>
        _staticItemsByCenter.TryGetValue(GetCenterRCByLinkRC(rc), out var record)
            ? record.Link_RC is { Count: > 0 } cells ? [.. cells] : [rc]
            : null;

    public static int GetHexGridDynamicWeight(int rc_index, double faction_id) =>
        s_dynamicWeights.Get(rc_index, faction_id);

    public static bool GetCanWalk_Dynamic(int rc_index, double faction_id) =>
        HexPathFinder.GetCanWalk(rc_index) && GetHexGridDynamicWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    /// <summary>Whether no army that blocks the faction is about to enter the cell.</summary>
    public static bool GetHexGridPredetermineCanWalk(int rc_index, double faction_id) =>
        GetHexGridPredetermineWeight(rc_index, faction_id) < CANT_WALK_WEIGHT;

    /// <summary>Checks whether the army's next cell is occupied by another army that blocks the faction.</summary>
    public PathCondition CheckWillCollide(double id, double faction_id)
    {
        if (FindArmy(id, "[CheckWillCollide]不存在部队id = ") is not { Record: var army }
            || _presentArmies.FindIds(army.Next_RC) is not { } others)
            return PathCondition.CanWalk;

        foreach (var otherId in others)
        {
            var other = s_armiesById[otherId].Record;
            if (other.GetWeight(faction_id) < CANT_WALK_WEIGHT)
                continue;
            if (other.Dir == Vector3i.zero || army.Dir + other.Dir == Vector3i.zero)
                return PathCondition.NeedResearch;
            if (army.Time < other.Time)
                return other.Time - army.Time < MaxWaitTime ? PathCondition.NeedWait : PathCondition.NeedResearch;
        }

        return PathCondition.CanWalk;
    }

    /// <summary>Whether the debug labels with the weights are visible. They are destroyed with their scene.</summary>
    public bool GetHexGridWeightTextMeshActive() =>
        _labelRoot != null && _labelRoot.ActiveSelf;

    /// <summary>Shows the debug labels from cell (0, 0) up to the given row and column, or hides all of them.</summary>
    public void SetHexGridWeightTextMeshActive(bool active, double faction_id, int max_r, int max_c)
    {
        _labelFactionId = faction_id;
        if (GetHexGridWeightTextMeshActive() == active)
            return;

        GetOrCreateLabelRoot().SetActive(active);
        if (active)
            ShowLabels(max_r, max_c);
    }

    public void DelOneGridWeightTextMesh(int rc_index)
    {
        if (_labelsByCell.Remove(rc_index, out var label) && label != null)
            label.SceneObject.Destroy();
    }

    public void DestroyAllHexGridWeightTextMesh()
    {
        foreach (var label in _labelsByCell.Values)
        {
            if (label != null)
                label.SceneObject.Destroy();
        }

        _labelsByCell.Clear();
    }

    /// <summary>Returns the center of the item on a cell; -1 if there is none. The item may have been deleted.</summary>
    internal int GetCenterRCByLinkRC(int link_rc) => _itemCentersByCell.GetValueOrDefault(link_rc, -1);

    internal static int GetHexGridPredetermineWeight(int rc_index, double faction_id)
    {
        var weight = SPACE_WEIGHT;
        if (s_approachingArmies.FindIds(rc_index) is { } ids)
        {
            for (var i = 0; i < ids.Count && weight < CANT_WALK_WEIGHT; i++)
                weight = Math.Max(weight, s_armiesById[ids[i]].Record.GetWeight(faction_id));
        }

        return weight;
    }

    internal string GetOneGridWeightTextContent(int rc_index)
    {
        var faction = _labelFactionId;
        return Format(GetHexGridWeight(rc_index, faction))
            + "\n" + Format(GetHexGridStaticWeight(rc_index, faction))
            + "\n" + Format(GetHexGridDynamicWeight(rc_index, faction));

        static string Format(int weight) => weight < CANT_WALK_WEIGHT ? $"{weight}" : $"<color={ClosedCellColor}>{weight}</color>";
    }

    private void Add(HexGridStaticWeightInfo record)
    {
        _staticItemsByCenter[record.Center_RC] = record;
        foreach (var cell in record.OccupiedCells)
        {
            _itemCentersByCell[cell] = record.Center_RC;
            if (s_staticWeights.RaiseWeights(cell, record.Faction_Weight_Dict, _changedFactions))
                _changedCells.Add(cell);
        }
    }

    /// <summary>Call this only once per operation, because the path finder searches all routes of the changed factions again.</summary>
    private void NotifyWeightChanges()
    {
        if (_changedFactions.Count > 0)
            HexPathFinder.instance.HandleStaticWeightChange(_changedFactions);
        UpdateLabelsIfShown(_changedCells);
        _changedFactions.Clear();
        _changedCells.Clear();
    }

    private void RefreshDynamicWeights()
    {
        foreach (var cell in _changedArmyCells)
            RefreshDynamicWeight(cell);
        _changedArmyCells.Clear();
    }

    private void RefreshDynamicWeight(int rc_index)
    {
        s_dynamicWeights.Remove(rc_index);
        if (_presentArmies.FindIds(rc_index) is { } ids)
        {
            foreach (var id in ids)
                s_dynamicWeights.RaiseWeights(rc_index, s_armiesById[id].Record.Faction_Weight_Dict);
        }

        UpdateLabelIfShown(rc_index);
    }

    private void ShowLabels(int max_r, int max_c)
    {
        for (var r = 0; r <= max_r && r < GridSceneDefine.RENDER_ID_TRANS; r++)
        {
            for (var c = 0; c <= max_c && c < GridSceneDefine.RENDER_ID_TRANS; c++)
                UpdateLabel(r, c);
        }
    }

    private void UpdateLabel(int row, int col)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (GetHexGridWeight(cell, _labelFactionId) <= SPACE_WEIGHT)
        {
            DelOneGridWeightTextMesh(cell);
            return;
        }

        if (!_labelsByCell.TryGetValue(cell, out var label) || label == null)
            _labelsByCell[cell] = label = CreateLabel(cell);
        label.Content = GetOneGridWeightTextContent(cell);
    }

    private void UpdateLabelIfShown(int rc_index)
    {
        if (!GetHexGridWeightTextMeshActive())
            return;

        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        UpdateLabel(row, col);
    }

    private void UpdateLabelsIfShown(HashSet<int> cells)
    {
        foreach (var cell in cells)
            UpdateLabelIfShown(cell);
    }

    private WorldText CreateLabel(int cell)
    {
        var transform = new SceneObject($"{cell}").Transform;
        transform.SetParent(GetOrCreateLabelRoot().Transform, false);
        transform.LocalPosition = HexCoordinates.RCIndexToWorld(cell);
        transform.LocalEulerAngles = new Vector3(90, 0, 0);
        transform.LocalScale = new Vector3(0.5f);

        var label = transform.SceneObject.AddComponent<WorldText>();
        label.Color = Color.Black;
        label.Anchor = TextAlignment.MiddleCenter;
        label.Alignment = HorizontalAlignment.Center;
        label.FontSize = 20;
        return label;
    }

    private SceneObject GetOrCreateLabelRoot()
    {
        if (_labelRoot == null)
        {
            _labelRoot = new SceneObject("hex_grid_weight_text_mesh_root");
            _labelRoot.Transform.Position = new Vector3(0, LabelElevation, 0);
        }

        return _labelRoot;
    }
}

/// <summary>Whether an army can take its next step, and otherwise what it has to do first.</summary>
public enum PathCondition
{
    CanWalk = 1,
    NeedWait = 2,

    /// <summary>The cell is blocked for too long, so the army needs another path.</summary>
    NeedResearch = 3,
}
