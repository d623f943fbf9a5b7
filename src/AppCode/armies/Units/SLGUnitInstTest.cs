using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>
/// Fills a developers' test scene with units. Key Z draws them individually, X with instancing, and C changes the first one's model.
/// </summary>
internal sealed class SLGUnitInstTest : Component, IStep
{
    private const int UnitsPerRow = 10;
    private const int GridStart = -15;
    private const int FirstModelId = 10001;
    private const int ModelIdStep = 10000;

    public int create_num = 1;

    /// <summary>The number of different models.</summary>
    public int mode_rand_type = 3;

    public UnitType cur_type = UnitType.UnitInst;

    /// <summary>The distance between two units, in world units.</summary>
    public float delta = 3;

    private static CharaSLGUnitMgr UnitManager => CharaSLGUnitMgr.instance;

    protected override void OnStart()
    {
        UnitManager.Init();
        Create();
    }

    void IStep.Step(in FrameTime time)
    {
        var input = Engine.Current.Input;
        if (input.IsKeyHeld(Key.Z))
            Show(UnitType.Unit);
        else if (input.IsKeyHeld(Key.X))
            Show(UnitType.UnitInst);
        else if (input.IsKeyHeld(Key.C))
            ChangeFirstUnitModel();
    }

    private void Show(UnitType type)
    {
        if (cur_type == type)
            return;

        UnitManager.ClearAllUnit();
        cur_type = type;
        Create();
    }

    private void Create()
    {
        for (var i = 0; i < create_num; i++)
        {
            var model = FirstModelId + ModelIdStep * (i % mode_rand_type);
            var unit = UnitManager.AddUnit(ArmyType.Soldiers, (ulong)i, model, null, LayerType.LAYER_HERO, false, cur_type, false);
            unit.localPosition = new Vector3(delta * (i % UnitsPerRow) + GridStart, 0, delta * (i / UnitsPerRow) + GridStart);
            unit.scale = Engine.Current.Random.Range(1f, 2f);
            unit.PlayAni("stand", 1, "stand", 1, null);
        }
    }

    private void ChangeFirstUnitModel()
    {
        UnitManager.ChangeUnitModel(ArmyType.Soldiers, 0, FirstModelId + ModelIdStep * (Engine.Current.Random.Range(0, 5) % 3), cur_type);
        if (UnitManager.GetUnit(0, cur_type) is { } unit)
            unit.tex_index = 1;
    }
}
