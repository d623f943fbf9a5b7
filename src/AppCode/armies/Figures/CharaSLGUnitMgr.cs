using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>All figures on the map, by the armies that they belong to. Main thread only.</summary>
public sealed class CharaSLGUnitMgr
{
    private const string ShadowShader = "SLG/GPUInstanceShadow";
    private const int RealShadowDetail = 200;
    private const int SoftShadowDetail = 100;

    private static readonly PerRun<CharaSLGUnitMgr> s_instance = new(static () => new CharaSLGUnitMgr(), static figures => figures.Destroy());

    /// <summary>The figures by their <see cref="UnitType"/>.</summary>
    private readonly Dictionary<(UnitOwner, ulong), SLGUnitBase>[] _figures = [[], [], [], []];

    /// <summary>The crowds of soldiers and of generals by their model.</summary>
    private readonly Dictionary<int, ModelInstInfo> _soldierCrowds = [];
    private readonly Dictionary<int, ModelInstInfo> _generalCrowds = [];
    private readonly int _defaultLayer = Layers.IndexOf(LayerType.LAYER_HERO);
    private SceneObject? _unitNodeRoot;
    private SceneObject? _unitNode;
    private SceneObject? _unitNodeBigMap;
    private SceneObject? _unitNodeInst;
    private bool _hasMapVisibilityChanged;
    private bool _areRealShadowsOn = true;

    // The last game may have hidden them before its restart.
    private CharaSLGUnitMgr() => SLGUnitBase.bigmap_visible = true;

    public static CharaSLGUnitMgr instance => s_instance.Value;

    /// <summary>Where the crowds' bundles hang.</summary>
    internal Transform InstNode => _unitNodeInst!.Transform;

    public void Init()
    {
        if (!CharaSLGAniDataMgr.instance.start_load)
            CharaSLGAniDataMgr.instance.LoadFullData(null, false);

        _unitNodeRoot = _unitNodeRoot != null ? _unitNodeRoot : new SceneObject("UnitNodeRoot");
        _unitNode = FindNode(_unitNode, "UnitNode");
        _unitNodeInst = FindNode(_unitNodeInst, "UnitNode_Inst");
        _unitNodeBigMap = FindNode(_unitNodeBigMap, "UnitNode_BigMap");
        EnableRealShadowShader(_areRealShadowsOn, true);
    }

    public SceneObject? GetUnitNodeRoot() => _unitNodeRoot;

    public SceneObject? GetUnitNodeBigMap() => _unitNodeBigMap;

    public SLGUnitBase? GetUnit(ulong uni_id, UnitType unit_type) =>
        Get((unit_type is UnitType.Unit or UnitType.UnitInst ? UnitOwner.Soldiers : UnitOwner.Generals, uni_id), unit_type);

    /// <summary>Makes a figure; one that is there already stays as it is.</summary>
    /// <param name="parent">None: the node for figures of its kind.</param>
    /// <param name="layerType">None or empty: that of heroes.</param>
    internal SLGUnitBase AddUnit(
        UnitOwner owner, ulong uni_id, int model_id, Transform? parent, string? layerType, bool use_real_shadow, UnitType unit_type,
        bool bigMap)
    {
        var key = (owner, uni_id);
        if (Get(key, unit_type) is { } found)
            return found;

        var isCrowd = unit_type is UnitType.UnitInst or UnitType.GeneralInst;
        var figure = CreateUnit(isCrowd, uni_id, model_id, use_real_shadow);
        figure.is_bigmap = bigMap;
        figure.SetLayer(string.IsNullOrEmpty(layerType) ? _defaultLayer : Layers.IndexOf(layerType));
        figure.SetParent(parent != null ? parent : (isCrowd ? _unitNodeInst : bigMap ? _unitNodeBigMap : _unitNode)!.Transform);
        _figures[(int)unit_type][key] = figure;
        if (figure is SLGUnitInst member)
            GetCrowd(unit_type, model_id).Add(key, member);
        return figure;
    }

    internal void RemoveUnit(UnitOwner owner, ulong uni_id, UnitType unit_type)
    {
        if (!_figures[(int)unit_type].Remove((owner, uni_id), out var figure))
            return;

        if (figure is SLGUnitInst)
            GetCrowd(unit_type, figure.model_id).Remove((owner, uni_id));
        figure.Dispose();
    }

    internal void ChangeUnitModel(UnitOwner owner, ulong uni_id, int model_id, UnitType unit_type)
    {
        var key = (owner, uni_id);
        if (Get(key, unit_type) is not { } figure || figure.model_id == model_id)
            return;

        if (figure is not SLGUnitInst member)
        {
            figure.model_id = model_id;
            return;
        }

        GetCrowd(unit_type, figure.model_id).Remove(key);
        figure.model_id = model_id;
        GetCrowd(unit_type, model_id).Add(key, member);
    }

    public void ClearAllUnit()
    {
        foreach (var figures in _figures)
        {
            foreach (var figure in figures.Values)
                figure.Dispose();
            figures.Clear();
        }

        foreach (var crowd in _soldierCrowds.Values.Concat(_generalCrowds.Values))
            crowd.Clear();
    }

    /// <param name="force">Whether to do it although nothing changes.</param>
    public void EnableRealShadowShader(bool enable_shader, bool force)
    {
        if (enable_shader == _areRealShadowsOn && !force)
            return;

        _areRealShadowsOn = enable_shader;
        foreach (var figures in _figures)
        {
            foreach (var figure in figures.Values)
                figure.EnableRealShadowShader(enable_shader);
        }

        // A package without it would have another one changed, which much else draws with.
        var shader = ShaderMgr.instance.FindShader(ShadowShader);
        if (shader != null && shader.Name == ShadowShader)
            shader.MaximumDetail = enable_shader ? RealShadowDetail : SoftShadowDetail;
    }

    public void SetBigMapUnitVisible(bool visible)
    {
        _hasMapVisibilityChanged |= SLGUnitBase.bigmap_visible != visible;
        SLGUnitBase.bigmap_visible = visible;
    }

    /// <summary>Waits for the clips: without them no figure can stand.</summary>
    public void update(float elapsedTime)
    {
        if (!CharaSLGAniDataMgr.instance.loadcomplete)
            return;

        SLGUnitModelPool.Instance.HandleInstModels();
        foreach (var figure in _figures[(int)UnitType.Unit].Values)
            figure.Update(elapsedTime);
        foreach (var figure in _figures[(int)UnitType.General].Values)
            figure.Update(elapsedTime);
        foreach (var crowd in _soldierCrowds.Values)
            crowd.Update(elapsedTime, _hasMapVisibilityChanged);
        foreach (var crowd in _generalCrowds.Values)
            crowd.Update(elapsedTime, _hasMapVisibilityChanged);
        _hasMapVisibilityChanged = false;
    }

    /// <summary>Gives back the bundles of crowds without figures, after some clean-ups of the scripts.</summary>
    public void ReleaseUnuseRes_Inst()
    {
        foreach (var crowd in _soldierCrowds.Values.Concat(_generalCrowds.Values))
            crowd.ReleaseUnused();
    }

    /// <summary>Ends all figures and gives back all bundles.</summary>
    public void Destroy()
    {
        ClearAllUnit();
        foreach (var crowd in _soldierCrowds.Values.Concat(_generalCrowds.Values))
            crowd.Release();
        _soldierCrowds.Clear();
        _generalCrowds.Clear();
    }

    private SLGUnitBase CreateUnit(bool is_inst, ulong uni_id, int model_id, bool use_real_shadow)
    {
        SLGUnitBase figure = is_inst ? new SLGUnitInst() : new SLGUnitObj();
        figure.uni_id = uni_id;
        figure.SetRealShadowInfo(use_real_shadow, _areRealShadowsOn);
        figure.Init();
        figure.model_id = model_id;
        figure.name = $"unit@{uni_id}";
        return figure;
    }

    private SLGUnitBase? Get((UnitOwner, ulong) key, UnitType unit_type) => _figures[(int)unit_type].GetValueOrDefault(key);

    private ModelInstInfo GetCrowd(UnitType unit_type, int model_id)
    {
        var crowds = unit_type == UnitType.UnitInst ? _soldierCrowds : _generalCrowds;
        if (!crowds.TryGetValue(model_id, out var crowd))
            crowds[model_id] = crowd = new ModelInstInfo(model_id);
        return crowd;
    }

    /// <summary>A node below the root: the one that is known, the scene's or a new one.</summary>
    private SceneObject FindNode(SceneObject? known, string name)
    {
        if (known != null)
            return known;

        var node = SceneObject.Find(name);
        if (node == null)
            node = new SceneObject(name);
        node.Transform.SetParent(_unitNodeRoot!.Transform);
        return node;
    }
}
