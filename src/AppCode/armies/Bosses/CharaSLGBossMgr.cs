namespace GameEngine.CharaSLG;

/// <summary>Manages the units of all bosses.</summary>
public sealed class CharaSLGBossMgr
{
    private const string UnitNodeName = "BossNode";

    private static readonly SessionSingleton<CharaSLGBossMgr> s_instance =
        new(static () => new CharaSLGBossMgr(), static bosses => bosses.ClearAllUnit());

    private readonly Dictionary<ulong, CharaSLGBoss> _bossesById = [];
    private readonly int _heroLayer = Layers.IndexOf("hero");
    private SceneObject? _unitNode;

    private CharaSLGBossMgr()
    {
    }

    public static CharaSLGBossMgr Instance => s_instance.Value;

    public void Init()
    {
        GetOrCreateUnitNode();
        SLGBossAnimCtrl.InitAnimationState();
    }

    public void ClearAllUnit()
    {
        foreach (var boss in _bossesById.Values)
            boss.dispose();
        _bossesById.Clear();
    }

    public void update(float elapsedTime)
    {
        SLGBossModelPool.Instance.HandleInstModels();
        foreach (var boss in _bossesById.Values)
            boss.update(elapsedTime);
    }

    internal CharaSLGBoss? GetUnit(ulong uni_id) => _bossesById.GetValueOrDefault(uni_id);

    /// <summary>Creates a boss's unit, or returns the one that exists already.</summary>
    /// <param name="parent">Null for the common parent of all bosses.</param>
    /// <param name="layer">Null or empty for the layer of heroes.</param>
    internal CharaSLGBoss AddUnit(ulong uni_id, Transform? parent, string? layer)
    {
        if (_bossesById.TryGetValue(uni_id, out var boss) && boss != null)
            return boss;

        boss = new SceneObject($"boss@{uni_id}").AddComponent<CharaSLGBoss>();
        boss.initCtrl();
        boss.setLayer(string.IsNullOrEmpty(layer) ? _heroLayer : Layers.IndexOf(layer));
        if (parent != null)
        {
            boss.Transform.SetParent(parent);
            boss.Transform.LocalRotation = Quaternion.Identity;
        }
        else
        {
            boss.Transform.SetParent(GetOrCreateUnitNode());
        }

        boss.uni_id = uni_id;
        return _bossesById[uni_id] = boss;
    }

    internal void RemoveUnit(ulong uni_id)
    {
        if (_bossesById.Remove(uni_id, out var boss))
            boss.dispose();
    }

    private Transform GetOrCreateUnitNode()
    {
        if (_unitNode == null)
            _unitNode = SceneObject.Find(UnitNodeName);
        if (_unitNode == null)
            _unitNode = new SceneObject(UnitNodeName);
        return _unitNode.Transform;
    }
}
