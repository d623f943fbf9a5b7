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
    private const float MaxWait = 5;

    private const string ClosedColor = "#FF0000FF";

    /// <summary>High enough that the terrain and the colored fields on it don't hide the labels.</summary>
    private const float LabelHeight = 0.5f;

    private static HexGridWeightMgr? s_instance;
    private static readonly CellWeights s_staticWeights = new();
    private static readonly CellWeights s_dynamicWeights = new();

    /// <summary>The items by their center.</summary>
    private readonly Dictionary<int, HexGridStaticWeightInfo> _staticItems = [];

    /// <summary>The center of the item on each cell. Entries of deleted items may remain, but have no effect.</summary>
    private readonly Dictionary<int, int> _staticItemCenters = [];

    // The factions and cells whose weights the current operation has changed.
    private readonly HashSet<double> _changedFactions = [];

    private readonly HashSet<int> _changedCells = [];

    /// <summary>The cells whose armies have changed since the last update of the weights.</summary>
    private readonly HashSet<int> _changedArmyCells = [];

    /// <summary>Debug labels with the weights of cells for one faction. Cells with the default weight have no label.</summary>
    private readonly Dictionary<int, WorldText> _labels = [];

    private SceneObject? _labelRoot;
    private double _labelFaction;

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
        NotifyChanges();
    }

    /// <summary>Adds an item, or replaces the item with the same center. The weights of its cells can increase, but not decrease.</summary>
    public void SetHexGridStaticWeight(HexGridStaticWeightInfo record)
    {
        Add(record);
        NotifyChanges();
    }

    /// <summary>Removes an item and all weights of its cells, including those of overlapping items.</summary>
    public void DelHexGridStaticWeight(int center_rc)
    {
        if (!_staticItems.Remove(center_rc, out var record))
        {
            GameConsole.Error($"【DelHexGridStaticWeight】尝试删除不存在的静态权重信息, center_rc = {center_rc}");
            return;
        }

        foreach (var cell in record.Cells)
            s_staticWeights.Remove(cell);
        foreach (var cell in record.Link_RC ?? [])
            _staticItemCenters.Remove(cell);
    }

    public void ClearAllStaticGridWeight()
    {
        _staticItems.Clear();
        s_staticWeights.Clear();
    }

    /// <summary>Returns every cell occupied by the item on this cell; null if there is no item.</summary>
    public HashSet<int>? GetAllLinkRC_Static(int rc) =>
        _staticItems.TryGetValue(GetCenterRCByLinkRC(rc), out var record)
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
            || _presentArmies.Find(army.Next_RC) is not { } others)
            return PathCondition.CanWalk;

        foreach (var otherId in others)
        {
            var other = s_armies[otherId].Record;
            if (other.GetWeight(faction_id) < CANT_WALK_WEIGHT)
                continue;
            if (other.Dir == Vector3i.zero || army.Dir + other.Dir == Vector3i.zero)
                return PathCondition.NeedResearch;
            if (army.Time < other.Time)
                return other.Time - army.Time < MaxWait ? PathCondition.NeedWait : PathCondition.NeedResearch;
        }

        return PathCondition.CanWalk;
    }

    /// <summary>Whether the labels are visible. They are destroyed with their scene.</summary>
    public bool GetHexGridWeightTextMeshActive() =>
        _labelRoot != null && _labelRoot.ActiveSelf;

    /// <summary>Shows labels from cell (0, 0) up to the given row and column, or hides all labels.</summary>
    public void SetHexGridWeightTextMeshActive(bool active, double faction_id, int max_r, int max_c)
    {
        _labelFaction = faction_id;
        if (GetHexGridWeightTextMeshActive() == active)
            return;

        GetOrCreateLabelRoot().SetActive(active);
        if (active)
            ShowLabels(max_r, max_c);
    }

    public void DelOneGridWeightTextMesh(int rc_index)
    {
        if (_labels.Remove(rc_index, out var label) && label != null)
            label.SceneObject.Destroy();
    }

    public void DestroyAllHexGridWeightTextMesh()
    {
        foreach (var label in _labels.Values)
        {
            if (label != null)
                label.SceneObject.Destroy();
        }

        _labels.Clear();
    }

    /// <summary>Returns the center of the item on a cell; -1 if there is none.</summary>
    internal int GetCenterRCByLinkRC(int link_rc) => _staticItemCenters.GetValueOrDefault(link_rc, -1);

    internal static int GetHexGridPredetermineWeight(int rc_index, double faction_id)
    {
        var weight = SPACE_WEIGHT;
        if (s_approachingArmies.Find(rc_index) is { } ids)
        {
            for (var i = 0; i < ids.Count && weight < CANT_WALK_WEIGHT; i++)
                weight = Math.Max(weight, s_armies[ids[i]].Record.GetWeight(faction_id));
        }

        return weight;
    }

    internal string GetOneGridWeightTextContent(int rc_index)
    {
        var faction = _labelFaction;
        return Format(GetHexGridWeight(rc_index, faction))
            + "\n" + Format(GetHexGridStaticWeight(rc_index, faction))
            + "\n" + Format(GetHexGridDynamicWeight(rc_index, faction));

        static string Format(int weight) => weight < CANT_WALK_WEIGHT ? $"{weight}" : $"<color={ClosedColor}>{weight}</color>";
    }

    private void Add(HexGridStaticWeightInfo record)
    {
        _staticItems[record.Center_RC] = record;
        foreach (var cell in record.Cells)
        {
            _staticItemCenters[cell] = record.Center_RC;
            if (s_staticWeights.Raise(cell, record.Faction_Weight_Dict, _changedFactions))
                _changedCells.Add(cell);
        }
    }

    /// <summary>Call this only once per operation, because the path finder searches all routes of the changed factions again.</summary>
    private void NotifyChanges()
    {
        if (_changedFactions.Count > 0)
            HexPathFinder.instance.HandleStaticWeightChange(_changedFactions);
        RefreshLabels(_changedCells);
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
        if (_presentArmies.Find(rc_index) is { } ids)
        {
            foreach (var id in ids)
                s_dynamicWeights.Raise(rc_index, s_armies[id].Record.Faction_Weight_Dict);
        }

        RefreshLabel(rc_index);
    }

    private void ShowLabels(int max_r, int max_c)
    {
        for (var r = 0; r <= max_r && r < GridSceneDefine.RENDER_ID_TRANS; r++)
        {
            for (var c = 0; c <= max_c && c < GridSceneDefine.RENDER_ID_TRANS; c++)
                ShowLabel(r, c);
        }
    }

    private void ShowLabel(int r, int c)
    {
        var cell = GridSceneDefine.GetDataIDByRC(r, c);
        if (GetHexGridWeight(cell, _labelFaction) <= SPACE_WEIGHT)
        {
            DelOneGridWeightTextMesh(cell);
            return;
        }

        if (!_labels.TryGetValue(cell, out var label) || label == null)
            _labels[cell] = label = CreateLabel(cell);
        label.Content = GetOneGridWeightTextContent(cell);
    }

    private void RefreshLabel(int rc_index)
    {
        if (!GetHexGridWeightTextMeshActive())
            return;

        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        ShowLabel(row, col);
    }

    private void RefreshLabels(HashSet<int> cells)
    {
        foreach (var cell in cells)
            RefreshLabel(cell);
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
            _labelRoot.Transform.Position = new Vector3(0, LabelHeight, 0);
        }

        return _labelRoot;
    }
}

/// <summary>What an army has to do before its next step.</summary>
public enum PathCondition
{
    CanWalk = 1,
    NeedWait = 2,

    /// <summary>The cell is blocked for too long, so the army needs another path.</summary>
    NeedResearch = 3,
}
