using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>
/// Fills a scene with units for developers. Key Z draws them individually, X with instancing, and C changes the model of the first one.
/// </summary>
internal sealed class SLGUnitInstTest : Component, IStep
{
    private const int UnitsPerRow = 10;
    private const int FirstPlace = -15;
    private const int FirstModel = 10001;
    private const int ModelStep = 10000;

    public int create_num = 1;

    /// <summary>The number of different models.</summary>
    public int mode_rand_type = 3;
    public UnitType cur_type = UnitType.UnitInst;

    /// <summary>The distance between two units, in world units.</summary>
    public float delta = 3;

    private static CharaSLGUnitMgr Units => CharaSLGUnitMgr.instance;

    protected override void OnStart()
    {
        Units.Init();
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
            ChangeFirst();
    }

    private void Show(UnitType type)
    {
        if (cur_type == type)
            return;

        Units.ClearAllUnit();
        cur_type = type;
        Create();
    }

    private void Create()
    {
        for (var i = 0; i < create_num; i++)
        {
            var model = FirstModel + ModelStep * (i % mode_rand_type);
            var unit = Units.AddUnit(UnitOwner.Soldiers, (ulong)i, model, null, LayerType.LAYER_HERO, false, cur_type, false);
            unit.localPosition = new Vector3(delta * (i % UnitsPerRow) + FirstPlace, 0, delta * (i / UnitsPerRow) + FirstPlace);
            unit.scale = Engine.Current.Random.Range(1f, 2f);
            unit.PlayAni("stand", 1, "stand", 1, null);
        }
    }

    private void ChangeFirst()
    {
        Units.ChangeUnitModel(UnitOwner.Soldiers, 0, FirstModel + ModelStep * (Engine.Current.Random.Range(0, 5) % 3), cur_type);
        if (Units.GetUnit(0, cur_type) is { } unit)
            unit.tex_index = 1;
    }
}
