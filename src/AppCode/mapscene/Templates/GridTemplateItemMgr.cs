using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Places cities and buildings that are put together from templates, and keeps their parts. Main thread only.</summary>
[LuaVisible]
public sealed partial class GridTemplateItemMgr
{
    /// <summary>What a template's id counts in the uid of an item.</summary>
    private const int TemplateFactor = 10_000;

    /// <summary>Numbers from 0 to this are handed out in turn; more items than that get the next free ones.</summary>
    private const int LastNumber = 100;

    private static readonly PerRun<GridTemplateItemMgr> s_instance =
        new(static () => new GridTemplateItemMgr(), static items => items.Destroy());

    private readonly UniqueIDHelper _item_uid_mgr = new(0, LastNumber, check_used: true);
    private readonly Dictionary<int, GridTemplateItem> _item_dic = [];
    private readonly SubObjCache _cache = new();

    /// <summary>The parent of items without one of their own.</summary>
    private SceneObject? _bind_node;

    private GridTemplateItemMgr()
    {
    }

    public static GridTemplateItemMgr instance => s_instance.Value;

    internal int season_id { get; private set; }

    internal SceneObject? BindNode => _bind_node;

    /// <summary>Places a template. Its parts appear together, once all of them are there.</summary>
    /// <param name="parent_node">None for the map.</param>
    public GridTemplateItem AddItem(SceneObject? parent_node, int template_id)
    {
        var item = new GridTemplateItem(this) { uid = TakeNumber() + template_id * TemplateFactor };
        item.Init(parent_node, template_id);
        return _item_dic[item.uid] = item;
    }

    public void DelItem(GridTemplateItem item)
    {
        if (!_item_dic.Remove(item.uid, out var known))
        {
            GameLogger.Error("not exsit template_item:{0}", item.uid);
            return;
        }

        // The template's id may be below 0.
        _item_uid_mgr.RemoveUniqueID((item.uid % TemplateFactor + TemplateFactor) % TemplateFactor);
        known.Dispose();
    }

    public void ClearItem()
    {
        foreach (var item in _item_dic.Values)
            item.Dispose();
        _item_dic.Clear();
        _item_uid_mgr.RemoveAllUniqueID();
    }

    /// <param name="season_id">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    public void SetSeason(int season_id)
    {
        if (season_id == this.season_id)
            return;

        this.season_id = season_id;
        foreach (var item in _item_dic.Values)
            item.CheckSeason();
    }

    public void Destroy()
    {
        ClearItem();
        _cache.Clear();
    }

    /// <summary>Where a building of a template stands when that is placed on a cell; zero when it has no place.</summary>
    public static Vector3 GetBuildWorldPos(int rc_index, int template_id, int logic_id, float build_scale)
    {
        var offset = GridTemplateDataMgr.instance.GetData(template_id)?.GetBuildOffset(logic_id) ?? Vector3.Zero;
        return offset == Vector3.Zero ? offset : HexCoordinates.RCIndexToWorld(rc_index) + offset * build_scale;
    }

    [LuaVisible(false)]
    public void InitBindNode(Transform parent_node)
    {
        if (_bind_node != null)
            return;

        _bind_node = new SceneObject("TEMPLATE_BIND_NODE") { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        _bind_node.Transform.SetParent(parent_node, keepWorldPlace: false);
    }

    [LuaVisible(false)]
    public void ReleaseBindNode()
    {
        if (_bind_node != null)
            _bind_node.DestroyNow();
        _bind_node = null;
    }

    /// <summary>Puts items together; called once a frame.</summary>
    internal void Update()
    {
        foreach (var item in _item_dic.Values)
            item.Update();
    }

    internal SubObjShowInfo TakePart(int sub_id, SceneObject root) => _cache.Take(sub_id, root);

    internal void KeepPart(SubObjShowInfo part) => _cache.Keep(part, _bind_node);

    private int TakeNumber()
    {
        if (_item_dic.Count <= LastNumber)
            return _item_uid_mgr.GetUniqueID();

        var number = LastNumber + 1;
        while (!_item_uid_mgr.AddUniqueID(number))
            number++;
        return number;
    }
}
