using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Places templates on the map, such as cities and buildings, and pools their models. Main thread only.</summary>
[LuaVisible]
public sealed class GridTemplateItemMgr
{
    /// <summary>An item's uid is its template ID multiplied by this factor, plus the item's number.</summary>
    private const int TemplateIdFactor = 10_000;

    /// <summary>
    /// Items are numbered from 0 to this value, then from 0 again. While all these numbers are taken, new items get the lowest free number
    /// above it.
    /// </summary>
    private const int LastItemNumber = 100;

    private static readonly SessionSingleton<GridTemplateItemMgr> s_instance =
        new(static () => new GridTemplateItemMgr(), static items => items.Destroy());

    private readonly UniqueIDHelper _itemNumbers = new(0, LastItemNumber, check_used: true);
    private readonly Dictionary<int, GridTemplateItem> _items = [];
    private readonly SubObjectPool _pool = new();

    private GridTemplateItemMgr()
    {
    }

    public static GridTemplateItemMgr instance => s_instance.Value;

    internal int season_id { get; private set; }

    internal SceneObject? DefaultParent { get; private set; }

    /// <summary>Places a template. Its models appear together, once all of them are loaded.</summary>
    /// <param name="parent_node">The item's parent, or null to place the item directly on the map.</param>
    public GridTemplateItem AddItem(SceneObject? parent_node, int template_id)
    {
        var item = new GridTemplateItem(this) { uid = TakeItemNumber() + template_id * TemplateIdFactor };
        item.Init(parent_node, template_id);
        return _items[item.uid] = item;
    }

    public void DelItem(GridTemplateItem item)
    {
        if (!_items.Remove(item.uid, out var removed))
        {
            GameLogger.Error("not exsit template_item:{0}", item.uid);
            return;
        }

        // Template IDs can be negative, which makes the inner remainder negative, too.
        _itemNumbers.RemoveUniqueID((item.uid % TemplateIdFactor + TemplateIdFactor) % TemplateIdFactor);
        removed.Dispose();
    }

    public void ClearItem()
    {
        foreach (var item in _items.Values)
            item.Dispose();
        _items.Clear();
        _itemNumbers.RemoveAllUniqueID();
    }

    /// <param name="season_id">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    public void SetSeason(int season_id)
    {
        if (season_id == this.season_id)
            return;

        this.season_id = season_id;
        foreach (var item in _items.Values)
            item.CheckSeason();
    }

    public void Destroy()
    {
        ClearItem();
        _pool.Clear();
    }

    /// <summary>The position that a building has if its template is placed on a cell. Zero if the building has no position.</summary>
    public static Vector3 GetBuildWorldPos(int rc_index, int template_id, int logic_id, float build_scale)
    {
        var offset = GridTemplateDataMgr.instance.GetData(template_id)?.GetBuildOffset(logic_id) ?? Vector3.Zero;
        return offset == Vector3.Zero ? offset : HexCoordinates.RCIndexToWorld(rc_index) + offset * build_scale;
    }

    [LuaVisible(false)]
    public void InitBindNode(Transform parent_node)
    {
        if (DefaultParent != null)
            return;

        DefaultParent = new SceneObject("TEMPLATE_BIND_NODE") { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        DefaultParent.Transform.SetParent(parent_node, keepWorldPosition: false);
    }

    [LuaVisible(false)]
    public void ReleaseBindNode()
    {
        if (DefaultParent != null)
            DefaultParent.DestroyNow();
        DefaultParent = null;
    }

    /// <summary>
    /// The positions for the names of a city and of its gates. Only the map editor's files contain them. Null if the template is unknown.
    /// </summary>
    public Vector3[]? EditorGetShowOffsets(int template_id)
    {
        if (GridTemplateDataMgr.instance.GetData(template_id)?.logic_data is not { } logic)
            return null;

        return [logic.centre_show_offset, .. logic.door_sub_list.Take(logic.door_cnt).Select(static gate => gate.centre_show_offset)];
    }

    /// <param name="door_order">The gate's index.</param>
    public string EditorGetDoorName(int template_id, int door_order)
    {
        var logic = GridTemplateDataMgr.instance.GetData(template_id)?.logic_data;
        if (logic == null || (uint)door_order >= (uint)Math.Min(logic.door_cnt, logic.door_sub_list.Count))
            return "错误数据";

        var gate = logic.door_sub_list[door_order];
        if (gate.centre_show_offset == Vector3.Zero)
            return $"[城门{door_order}]显示点未设置";
        return gate.show_name != "" ? gate.show_name : $"城门{door_order + 1}";
    }

    /// <summary>Updates all items. Called once per frame.</summary>
    internal void Update()
    {
        foreach (var item in _items.Values)
            item.Update();
    }

    internal SubObjShowInfo TakePart(int sub_id, SceneObject parent) => _pool.Take(sub_id, parent);

    internal void ReturnPart(SubObjShowInfo part) => _pool.Return(part, DefaultParent);

    private int TakeItemNumber()
    {
        if (_items.Count <= LastItemNumber)
            return _itemNumbers.GetUniqueID();

        var number = LastItemNumber + 1;
        while (!_itemNumbers.AddUniqueID(number))
            number++;
        return number;
    }
}
