using AppCode.Tests.resources;
using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace AppCode.Tests.armies;

/// <summary>Base of tests with armies whose units have no models.</summary>
public abstract class ArmyTest : ResTest
{
    protected const int Model = 7;

    protected ArmyTest()
    {
        CharaSLGForce.USE_INST_UNIT = false;
        new SceneObject("MonoObject").AddComponent<UpdateBindMgr>();
        foreach (var (i, name) in ((string[])["stand", "walk", "attack", "die", "skill", "skill2"]).Index())
        {
            var clip = new SLGAniData
            {
                name = name, frame = 24, fps = 24, start_index = i * 24, is_loop = name is "stand" or "walk", is_stay = name == "die",
            };
            CharaSLGAniDataMgr.instance.SetData(Model, name, clip);
        }

        CharaSLGAniDataMgr.instance.loadcomplete = CharaSLGAniDataMgr.instance.start_load = true;
        CharaSLGUnitMgr.instance.Init();
    }

    protected static CharaSLGForceMgr Armies => CharaSLGForceMgr.Instance;

    /// <summary>Stores a template with the same number of units in each formation.</summary>
    protected static SLGForceData MakeTemplate(int id, int count)
    {
        var data = CharaSLGForceDataMgr.instance.SetData(id, null);
        for (var form = 0; form < SLGForceData.FORM_COUNT; form++)
            data.InitPosByCount(count, form, Vector3.Zero, true);
        return data;
    }

    protected static CharaSLGUnitForce AddSoldiers(long uid, int count = 10)
    {
        MakeTemplate(50, count);
        return (CharaSLGUnitForce)Armies.AddForce(uid, Model, 0, 50, false, false, false, false)!;
    }

    /// <summary>The soldiers and generals that aren't instanced, in the order of their IDs.</summary>
    protected static IEnumerable<Transform> Units()
    {
        var node = SceneObject.Find("UnitNodeRoot/UnitNode")!.Transform;
        return Enumerable.Range(0, node.ChildCount).Select(node.GetChild).OrderBy(static unit => unit.SceneObject.Name);
    }

    protected void Seconds(float seconds)
    {
        for (var left = (int)MathF.Round(seconds * 20); left > 0; left--)
        {
            _game.Time.Advance(0.05);
            _game.Engine.RunFrame();
        }
    }

    public override void Dispose()
    {
        CharaSLGForce.USE_INST_UNIT = true;
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
