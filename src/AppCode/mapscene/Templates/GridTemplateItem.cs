using System.Globalization;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// A template that stands on the map. Scripts choose which of its buildings are seen, and play its effects and figures by
/// themselves.
/// </summary>
[LuaVisible]
public sealed partial class GridTemplateItem
{
    /// <summary>The number by which the manager knows it.</summary>
    public int uid;

    private readonly GridTemplateItemMgr _manager;
    private PartList _seasonParts;

    /// <summary>Those of the last season, which stay until the new ones are there.</summary>
    private PartList _leavingParts;
    private readonly PartList _buildParts;
    private readonly PartList _otherParts;

    /// <summary>The buildings of the rules that are seen.</summary>
    private readonly HashSet<int> _visibleBuildings = [];

    /// <summary>Whether each part that is bound to such buildings is seen.</summary>
    private readonly Dictionary<int, bool> _partVisibility = [];

    private SceneObject? _root;
    private GridTemplateData? _template;
    private int _templateId;
    private float _scale = 1;

    /// <summary>Whether parts are missing or may stand in the wrong place.</summary>
    private bool _needsRefresh;

    internal GridTemplateItem(GridTemplateItemMgr manager)
    {
        _manager = manager;
        (_seasonParts, _leavingParts) = (new PartList(manager), new PartList(manager));
        (_buildParts, _otherParts) = (new PartList(manager), new PartList(manager));
    }

    internal void Init(SceneObject? parent_node, int template_id)
    {
        var parent = parent_node != null ? parent_node : _manager.BindNode;
        _root = AddNode("", parent);
        _templateId = template_id;
        _needsRefresh = template_id >= 0;
    }

    public void SetItemScale(float scale)
    {
        _scale = scale;
        _root!.Transform.LocalScale = new Vector3(scale);
    }

    /// <summary>Shows or hides a building of the rules, which may have several parts.</summary>
    public void SetBuildVisible(int build_id, bool is_build)
    {
        if (is_build ? _visibleBuildings.Add(build_id) : _visibleBuildings.Remove(build_id))
            _needsRefresh = true;
    }

    /// <summary>Shows the buildings that have a level.</summary>
    /// <param name="builds_lv">For each its "build_id" and "build_level", among others; none shows all of the template's.</param>
    public void SetBuildsLV(Dictionary<string, object?>[]? builds_lv)
    {
        if (builds_lv == null)
        {
            foreach (var build in Data?.logic_build_list.Keys.ToArray() ?? [])
                SetBuildVisible(build, true);
            return;
        }

        foreach (var build in builds_lv)
            SetBuildVisible((int)ToNumber(build["build_id"]), ToNumber(build["build_level"]) >= 1);

        static double ToNumber(object? value) => Convert.ToDouble(value, CultureInfo.InvariantCulture);
    }

    /// <summary>Shows what stands there in the present season.</summary>
    public void CheckSeason()
    {
        _leavingParts.Clear();
        (_seasonParts, _leavingParts) = (_leavingParts, _seasonParts);
        _needsRefresh = true;
    }

    /// <summary>From the item's place on; zero for a building without a place.</summary>
    public Vector3 GetBuildOffset(int logic_id) => (Data?.GetBuildOffset(logic_id) ?? Vector3.Zero) * _scale;

    internal void Update()
    {
        if (_needsRefresh && _root != null && TryShowParts())
            _needsRefresh = false;
    }

    internal void Dispose()
    {
        _leavingParts.Clear();
        _seasonParts.Clear();
        _buildParts.Clear();
        _otherParts.Clear();

        // It may have gone with its parent.
        if (_root != null)
            _root.DestroyNow();
        _root = null;
    }

    /// <summary>The template, found when it is needed first; none while the templates load, or for an unknown one.</summary>
    private GridTemplateData? Data
    {
        get
        {
            if (_template != null)
                return _template;

            if (!GridTemplateDataMgr.instance.loadcomplete)
            {
                GameLogger.Error("temp data not ready");
                return null;
            }

            return _template = GridTemplateDataMgr.instance.GetData(_templateId);
        }
    }

    /// <summary>Loads and places all parts; false until all are there.</summary>
    private bool TryShowParts()
    {
        if (Data is not { } data)
            return false;

        var season = data.season_obj_lists[_manager.season_id];
        var isReady = _seasonParts.Load(season, _root!);
        isReady &= _buildParts.Load(data.build_list, _root!);
        isReady &= _otherParts.Load(data.other_list, _root!);
        if (!isReady)
            return false;

        _leavingParts.Clear();
        FindVisibleParts(data);
        _seasonParts.Show(season);
        _buildParts.Show(data.build_list, _partVisibility);
        _otherParts.Show(data.other_list);
        return true;
    }

    /// <summary>A part that buildings of the rules share is hidden until one of them is built.</summary>
    private void FindVisibleParts(GridTemplateData data)
    {
        _partVisibility.Clear();
        foreach (var build in data.logic_build_list.Values)
        {
            foreach (var bind in build.build_bind_list)
                _partVisibility[bind.x] = _partVisibility.GetValueOrDefault(bind.x) || _visibleBuildings.Contains(build.build_id);
        }
    }

    private static SceneObject AddNode(string name, SceneObject? parent)
    {
        var node = new SceneObject(name) { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        if (parent != null)
            node.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        return node;
    }
}
