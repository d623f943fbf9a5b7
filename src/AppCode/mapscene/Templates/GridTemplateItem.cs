using System.Globalization;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// A template that was placed on the map, such as a city. Scripts choose which of its buildings are visible, and add its effects and
/// characters themselves.
/// </summary>
[LuaVisible]
public sealed partial class GridTemplateItem
{
    /// <summary>Identifies the item in <see cref="GridTemplateItemMgr"/>.</summary>
    public int uid;

    private readonly GridTemplateItemMgr _manager;
    private TemplatePartList _seasonParts;

    /// <summary>Models of the previous season, which stay visible until the new ones are loaded.</summary>
    private TemplatePartList _previousSeasonParts;
    private readonly TemplatePartList _buildingParts;
    private readonly TemplatePartList _otherParts;

    private readonly HashSet<int> _visibleBuildingIds = [];

    /// <summary>The visibility of each model that belongs to a logical building, by its index in the template.</summary>
    private readonly Dictionary<int, bool> _partVisibility = [];

    private SceneObject? _root;
    private GridTemplateData? _template;
    private int _templateId;
    private float _scale = 1;

    /// <summary>Whether models are still to be loaded or updated.</summary>
    private bool _needsRefresh;

    internal GridTemplateItem(GridTemplateItemMgr manager)
    {
        _manager = manager;
        (_seasonParts, _previousSeasonParts) = (new TemplatePartList(manager), new TemplatePartList(manager));
        (_buildingParts, _otherParts) = (new TemplatePartList(manager), new TemplatePartList(manager));
    }

    /// <summary>The template, or null if it is unknown or still loading.</summary>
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

    private Dictionary<int, EFF_NODE> EffectNodes => Data?.effect_data.node_dic ?? [];

    internal void Init(SceneObject? parent_node, int template_id)
    {
        var parent = parent_node != null ? parent_node : _manager.DefaultParent;
        _root = AddNode("", parent);
        _templateId = template_id;
        _needsRefresh = template_id >= 0;
    }

    public void SetItemScale(float scale)
    {
        _scale = scale;
        _root!.Transform.LocalScale = new Vector3(scale);
    }

    /// <summary>Shows or hides a logical building, which may consist of several models.</summary>
    public void SetBuildVisible(int build_id, bool is_build)
    {
        if (is_build ? _visibleBuildingIds.Add(build_id) : _visibleBuildingIds.Remove(build_id))
            _needsRefresh = true;
    }

    /// <summary>Shows each listed building if its level is at least 1, and hides it otherwise.</summary>
    /// <param name="builds_lv">A table for each building with its "build_id" and "build_level"; null to show all buildings.</param>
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

    /// <summary>Loads the models of the current season.</summary>
    public void CheckSeason()
    {
        _previousSeasonParts.Clear();
        (_seasonParts, _previousSeasonParts) = (_previousSeasonParts, _seasonParts);
        _needsRefresh = true;
    }

    /// <summary>The offset of a building from the item; zero if the building has no position.</summary>
    public Vector3 GetBuildOffset(int logic_id) => (Data?.GetBuildOffset(logic_id) ?? Vector3.Zero) * _scale;

    internal void Update()
    {
        if (_needsRefresh && _root != null && TryShowParts())
            _needsRefresh = false;
    }

    internal void Dispose()
    {
        _previousSeasonParts.Clear();
        _seasonParts.Clear();
        _buildingParts.Clear();
        _otherParts.Clear();

        // The root may have been destroyed with its parent.
        if (_root != null)
            _root.DestroyNow();
        _root = null;
    }

    // The following functions describe the template's effects and characters. Without a template, all results are empty.
    public int GetEffNodeCount() => EffectNodes.Count;

    public int[] GetEffNodeOrderList() => [.. EffectNodes.Values.Select(static node => node.act.action_order)];

    public string[] GetEffectNames() => [.. EffectNodes.Values.Select(static node => node.act.eff_name ?? "")];

    public Vector3[] GetEffectPosList(int node_id, out int pos_num)
    {
        Vector3[] positions = [.. EffectNodes.GetValueOrDefault(node_id)?.act.eff_list.Select(static effect => effect.postion) ?? []];
        pos_num = positions.Length;
        return positions;
    }

    public Vector3[] GetEffectScaleList(int node_id) =>
        [.. EffectNodes.GetValueOrDefault(node_id)?.act.eff_list.Select(static effect => effect.scale) ?? []];

    /// <summary>
    /// Returns the type of each condition: 0 for none, 1 for graphics quality, 2 for a quest, 3 for day or night, 4 for an existing
    /// building.
    /// </summary>
    public int[] GetConditionTypes(int node_id, out int node_count)
    {
        var conditions = GetConditions(node_id).Where(static condition => condition._type != Condition_Type.主城等级);
        int[] codes = [.. conditions.Select(static condition => condition.TypeId)];
        node_count = codes.Length;
        return codes;
    }

    /// <param name="condition_id">The index among all conditions, including those that <see cref="GetConditionTypes"/> leaves out.</param>
    public int[] GetConditionParams(int node_id, int condition_id) =>
        [.. GetConditions(node_id).ElementAtOrDefault(condition_id)?.param_list ?? []];

    public int GetCharaLegionNum() => Data?.chara_data.action_num ?? 0;

    public Vector3[] GetCharaLegionPointList(int action_order) => [.. FindCharacterAction(action_order)?.point_list ?? []];

    public int[] GetCharaActTypes(int action_order) =>
        [.. FindCharacterAction(action_order)?.act_list.Select(static act => act.GetTypeInt()) ?? []];

    public int[] GetCharaActParams(int action_order, int act_id) =>
        [.. FindCharacterAction(action_order)?.act_list.ElementAtOrDefault(act_id)?.param_list ?? []];

    /// <summary>Loads all models, then shows them together. Returns false until all are loaded.</summary>
    private bool TryShowParts()
    {
        if (Data is not { } data)
            return false;

        var season = data.season_obj_lists[_manager.season_id];
        var isReady = _seasonParts.Load(season, _root!);
        isReady &= _buildingParts.Load(data.build_list, _root!);
        isReady &= _otherParts.Load(data.other_list, _root!);
        if (!isReady)
            return false;

        _previousSeasonParts.Clear();
        UpdatePartVisibility(data);
        _seasonParts.Show(season);
        _buildingParts.Show(data.build_list, _partVisibility);
        _otherParts.Show(data.other_list);
        return true;
    }

    /// <summary>A model that several logical buildings share is visible if at least one of them is.</summary>
    private void UpdatePartVisibility(GridTemplateData data)
    {
        _partVisibility.Clear();
        foreach (var build in data.logic_build_list.Values)
        {
            foreach (var bind in build.build_bind_list)
                _partVisibility[bind.x] = _partVisibility.GetValueOrDefault(bind.x) || _visibleBuildingIds.Contains(build.build_id);
        }
    }

    private static SceneObject AddNode(string name, SceneObject? parent)
    {
        var node = new SceneObject(name) { Layer = Layers.IndexOf(LayerType.MAPOBJECT_LAYER) };
        if (parent != null)
            node.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        return node;
    }

    private List<Condition> GetConditions(int node_id) => EffectNodes.GetValueOrDefault(node_id)?.con.condition_list ?? [];

    private Chara_Action? FindCharacterAction(int action_order) => Data?.chara_data.action_dic.GetValueOrDefault(action_order);
}
