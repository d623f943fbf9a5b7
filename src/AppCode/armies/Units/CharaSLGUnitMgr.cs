using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Manages the units of all armies. Main thread only.</summary>
public sealed class CharaSLGUnitMgr
{
    private const string ShadowShaderName = "SLG/GPUInstanceShadow";

    // Values of Shader.MaxDetail, which selects the variant with real-time shadows or the one without.
    private const int RealShadowShaderDetail = 200;
    private const int BlobShadowShaderDetail = 100;

    private static readonly SessionSingleton<CharaSLGUnitMgr> s_instance =
        new(static () => new CharaSLGUnitMgr(), static units => units.Destroy());

    private readonly Dictionary<(ArmyType, ulong), SLGUnitBase>[] _unitsByType = [[], [], [], []];

    // The units that are drawn with instancing, by model ID.
    private readonly Dictionary<int, ModelInstInfo> _soldierModels = [];
    private readonly Dictionary<int, ModelInstInfo> _generalModels = [];
    private readonly int _heroLayer = Layers.IndexOf(LayerType.LAYER_HERO);
    private SceneObject? _unitNodeRoot;
    private SceneObject? _unitNode;
    private SceneObject? _bigMapUnitNode;
    private SceneObject? _instancedUnitNode;
    private bool _hasBigMapVisibilityChanged;
    private bool _areRealShadowsEnabled = true;

    // Resets a static setting, since the units on the overview map may have been hidden before the game restarted.
    private CharaSLGUnitMgr() => SLGUnitBase.bigmap_visible = true;

    public static CharaSLGUnitMgr instance => s_instance.Value;

    /// <summary>The parent of models that were loaded for instancing.</summary>
    internal Transform InstancedUnitNode => _instancedUnitNode!.Transform;

    public void Init()
    {
        if (!CharaSLGAniDataMgr.instance.start_load)
            CharaSLGAniDataMgr.instance.LoadFullData(null, false);

        _unitNodeRoot = _unitNodeRoot != null ? _unitNodeRoot : new SceneObject("UnitNodeRoot");
        _unitNode = GetOrCreateNode(_unitNode, "UnitNode");
        _instancedUnitNode = GetOrCreateNode(_instancedUnitNode, "UnitNode_Inst");
        _bigMapUnitNode = GetOrCreateNode(_bigMapUnitNode, "UnitNode_BigMap");
        EnableRealShadowShader(_areRealShadowsEnabled, true);
    }

    public SceneObject? GetUnitNodeRoot() => _unitNodeRoot;

    public SceneObject? GetUnitNodeBigMap() => _bigMapUnitNode;

    public SLGUnitBase? GetUnit(ulong uni_id, UnitType unit_type) =>
        Get((unit_type is UnitType.Unit or UnitType.UnitInst ? ArmyType.Soldiers : ArmyType.Generals, uni_id), unit_type);

    /// <summary>Creates a unit, or returns the one that exists already.</summary>
    /// <param name="parent">Null for the default parent of this type of unit.</param>
    /// <param name="layerType">Null or empty for the layer of heroes.</param>
    internal SLGUnitBase AddUnit(
        ArmyType owner, ulong uni_id, int model_id, Transform? parent, string? layerType, bool use_real_shadow, UnitType unit_type,
        bool bigMap)
    {
        var key = (owner, uni_id);
        if (Get(key, unit_type) is { } found)
            return found;

        var isInstanced = unit_type is UnitType.UnitInst or UnitType.GeneralInst;
        var unit = CreateUnit(isInstanced, uni_id, model_id, use_real_shadow);
        unit.is_bigmap = bigMap;
        unit.SetLayer(string.IsNullOrEmpty(layerType) ? _heroLayer : Layers.IndexOf(layerType));
        unit.SetParent(parent != null ? parent : (isInstanced ? _instancedUnitNode : bigMap ? _bigMapUnitNode : _unitNode)!.Transform);
        _unitsByType[(int)unit_type][key] = unit;
        if (unit is SLGUnitInst instanced)
            GetOrAddInstancedModel(unit_type, model_id).Add(key, instanced);
        return unit;
    }

    internal void RemoveUnit(ArmyType owner, ulong uni_id, UnitType unit_type)
    {
        if (!_unitsByType[(int)unit_type].Remove((owner, uni_id), out var unit))
            return;

        if (unit is SLGUnitInst)
            GetOrAddInstancedModel(unit_type, unit.model_id).Remove((owner, uni_id));
        unit.Dispose();
    }

    internal void ChangeUnitModel(ArmyType owner, ulong uni_id, int model_id, UnitType unit_type)
    {
        var key = (owner, uni_id);
        if (Get(key, unit_type) is not { } unit || unit.model_id == model_id)
            return;

        if (unit is not SLGUnitInst instanced)
        {
            unit.model_id = model_id;
            return;
        }

        GetOrAddInstancedModel(unit_type, unit.model_id).Remove(key);
        unit.model_id = model_id;
        GetOrAddInstancedModel(unit_type, model_id).Add(key, instanced);
    }

    public void ClearAllUnit()
    {
        foreach (var units in _unitsByType)
        {
            foreach (var unit in units.Values)
                unit.Dispose();
            units.Clear();
        }

        foreach (var model in _soldierModels.Values.Concat(_generalModels.Values))
            model.Clear();
    }

    /// <param name="force">Whether to apply the setting even if it hasn't changed.</param>
    public void EnableRealShadowShader(bool enable_shader, bool force)
    {
        if (enable_shader == _areRealShadowsEnabled && !force)
            return;

        _areRealShadowsEnabled = enable_shader;
        foreach (var units in _unitsByType)
        {
            foreach (var unit in units.Values)
                unit.EnableRealShadowShader(enable_shader);
        }

        // If the shader is missing, FindShader returns a fallback that many other objects use, so it must not be changed.
        var shader = ShaderMgr.instance.FindShader(ShadowShaderName);
        if (shader != null && shader.Name == ShadowShaderName)
            shader.MaxDetail = enable_shader ? RealShadowShaderDetail : BlobShadowShaderDetail;
    }

    public void SetBigMapUnitVisible(bool visible)
    {
        _hasBigMapVisibilityChanged |= SLGUnitBase.bigmap_visible != visible;
        SLGUnitBase.bigmap_visible = visible;
    }

    /// <summary>Updates all units. Does nothing until the clips are loaded.</summary>
    public void update(float elapsedTime)
    {
        if (!CharaSLGAniDataMgr.instance.loadcomplete)
            return;

        SLGUnitModelPool.Instance.HandleInstModels();
        foreach (var unit in _unitsByType[(int)UnitType.Unit].Values)
            unit.Update(elapsedTime);
        foreach (var unit in _unitsByType[(int)UnitType.General].Values)
            unit.Update(elapsedTime);
        foreach (var model in _soldierModels.Values)
            model.Update(elapsedTime, _hasBigMapVisibilityChanged);
        foreach (var model in _generalModels.Values)
            model.Update(elapsedTime, _hasBigMapVisibilityChanged);
        _hasBigMapVisibilityChanged = false;
    }

    /// <summary>Releases instanced models that have had no units for several clean-ups.</summary>
    public void ReleaseUnuseRes_Inst()
    {
        foreach (var model in _soldierModels.Values.Concat(_generalModels.Values))
            model.ReleaseIfUnused();
    }

    /// <summary>Removes all units and releases all instanced models.</summary>
    public void Destroy()
    {
        ClearAllUnit();
        foreach (var model in _soldierModels.Values.Concat(_generalModels.Values))
            model.Release();
        _soldierModels.Clear();
        _generalModels.Clear();
    }

    private SLGUnitBase CreateUnit(bool is_inst, ulong uni_id, int model_id, bool use_real_shadow)
    {
        SLGUnitBase unit = is_inst ? new SLGUnitInst() : new SLGUnitObj();
        unit.uni_id = uni_id;
        unit.SetRealShadowInfo(use_real_shadow, _areRealShadowsEnabled);
        unit.Init();
        unit.model_id = model_id;
        unit.name = $"unit@{uni_id}";
        return unit;
    }

    private SLGUnitBase? Get((ArmyType, ulong) key, UnitType unit_type) => _unitsByType[(int)unit_type].GetValueOrDefault(key);

    private ModelInstInfo GetOrAddInstancedModel(UnitType unitType, int modelId)
    {
        var models = unitType == UnitType.UnitInst ? _soldierModels : _generalModels;
        if (!models.TryGetValue(modelId, out var model))
            models[modelId] = model = new ModelInstInfo(modelId);
        return model;
    }

    /// <summary>Returns the given node if it still exists. Otherwise finds or creates the node with this name.</summary>
    private SceneObject GetOrCreateNode(SceneObject? node, string name)
    {
        if (node != null)
            return node;

        node = SceneObject.Find(name);
        if (node == null)
            node = new SceneObject(name);
        node.Transform.SetParent(_unitNodeRoot!.Transform);
        return node;
    }
}
