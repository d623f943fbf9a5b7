using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>Manages all armies by their IDs. Scripts create and remove armies here. Main thread only.</summary>
[LuaVisible]
public sealed partial class CharaSLGForceMgr
{
    private const long SequenceIdsPerId = 100000;
    private const float LateStepInterval = 0.1f;

    private static readonly SessionSingleton<CharaSLGForceMgr> s_instance =
        new(static () => new CharaSLGForceMgr(), static armies => armies.ClearAllForce());

    /// <summary>Armies of soldiers, and bosses.</summary>
    private readonly ForceList _forces = new();

    private readonly ForceList _generals = new();
    private readonly ForceList _architects = new();
    private readonly ForceList _mixedForces = new();
    private readonly UniqueIDHelper _previewIds = new(-100000, -50000, false);
    private readonly int _heroLayer = Layers.IndexOf(LayerType.LAYER_HERO);
    private SceneObject? _forceNode;
    private SceneObject? _bigMapForceNode;
    private float _lateStepTimer;

    private CharaSLGForceMgr()
    {
    }

    public static CharaSLGForceMgr Instance => s_instance.Value;

    public void Init()
    {
        CharaSLGForceDataMgr.instance.LoadFullData(null, false);
        CharaSLGUnitMgr.instance.Init();
        CharaSLGBossMgr.Instance.Init();
    }

    /// <summary>Sets whether new units may be drawn with instancing.</summary>
    public void SetUseInstUnit(bool is_use_inst) => CharaSLGForce.USE_INST_UNIT = is_use_inst;

    /// <summary>Sets whether attacking armies avoid overlapping each other.</summary>
    public void EnableRepulsion(bool is_enable) => RepulsionMoveHelper.enable_repulsion = is_enable;

    public void EnableRealShadowShader(bool enable_shader) => CharaSLGUnitMgr.instance.EnableRealShadowShader(enable_shader, false);

    public void SetBigMapForceVisible(bool visible) => Show(GetOrCreateNode(ref _bigMapForceNode, "ForceNode_BigMap"), visible);

    public void SetBigMapUnitVisible(bool visible)
    {
        var node = CharaSLGUnitMgr.instance.GetUnitNodeBigMap();
        if (node == null)
            return;

        Show(node, visible);
        CharaSLGUnitMgr.instance.SetBigMapUnitVisible(visible);
    }

    /// <summary>Moves the units on the overview map to their slots.</summary>
    public void SetBigMapForceUnitPos()
    {
        _forces.PlaceUnitsOnBigMap();
        _generals.PlaceUnitsOnBigMap();
        _architects.PlaceUnitsOnBigMap();
        _mixedForces.PlaceUnitsOnBigMap();
    }

    public CharaSLGForce? GetForce(long uni_id) => _forces.Get(uni_id);

    public CharaSLGForce? GetGeneralForce(long uni_id) => _generals.Get(uni_id);

    public CharaSLGForce? GetArchitectForce(long uni_id) => _architects.Get(uni_id);

    public CharaSLGForce? GetComplexForce(long uni_id) => _mixedForces.Get(uni_id);

    public void RemoveForce(long id, long seq_id) => RemoveForce(ToUid(id, seq_id));

    /// <summary>Removes a boss or an army of soldiers, or the mixed army that was created in its place.</summary>
    public void RemoveForce(long uni_id)
    {
        if (!_forces.Remove(uni_id))
            _mixedForces.Remove(uni_id);
    }

    public void RemoveGeneral(long id, long seq_id) => RemoveGeneral(ToUid(id, seq_id));

    public void RemoveGeneral(long uni_id) => _generals.Remove(uni_id);

    public void RemoveArchitect(long id, long seq_id) => RemoveArchitect(ToUid(id, seq_id));

    public void RemoveArchitect(long uni_id) => _architects.Remove(uni_id);

    public void RemoveComplexForce(long id, long seq_id) => RemoveComplexForce(ToUid(id, seq_id));

    public void RemoveComplexForce(long uni_id) => _mixedForces.Remove(uni_id);

    public void ClearAllForce()
    {
        _forces.Clear();
        _generals.Clear();
        _architects.Clear();
        _mixedForces.Clear();
        RepulsionMoveHelper.ClearRCValue();
        CharaSLGUnitMgr.instance.Destroy();
    }

    /// <summary>The number of bosses and armies of soldiers with living units, excluding previews.</summary>
    public int GetForceCnt() => _forces.CountLiving().Armies;

    public int GetForceLivingUnitCnt() => _forces.CountLiving().Units;

    public void update(float elapsedTime)
    {
        _forces.Step(elapsedTime);
        _generals.Step(elapsedTime);
        _architects.Step(elapsedTime);
        _mixedForces.Step(elapsedTime);
        CharaSLGUnitMgr.instance.update(elapsedTime);
        CharaSLGBossMgr.Instance.update(elapsedTime);
    }

    /// <summary>Updates the fog of war, ten times per second at most. Only bosses and armies of soldiers affect it.</summary>
    public void lateUpdate(float elapsedTime)
    {
        _lateStepTimer -= elapsedTime;
        if (_lateStepTimer > 0)
            return;

        _lateStepTimer = LateStepInterval;
        _forces.LateStep(elapsedTime);
    }

    /// <summary>Combines an ID and a sequence ID, such as 3 and 7, into an army's unique ID, such as 300007.</summary>
    internal static long ToUid(long id, long sequenceId) => sequenceId + id * SequenceIdsPerId;

    private static void Show(SceneObject node, bool visible)
    {
        if (node.ActiveSelf != visible)
            node.SetActive(visible);
    }

    private static SceneObject GetOrCreateNode(ref SceneObject? node, string name)
    {
        if (node == null)
            node = SceneObject.Find(name);
        if (node == null)
            node = new SceneObject(name);
        return node;
    }
}
