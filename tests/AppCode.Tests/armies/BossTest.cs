using GameEngine.CharaSLG;

namespace AppCode.Tests.armies;

/// <summary>Base of tests with bosses, which have an animated model, a second texture and a weapon.</summary>
public abstract class BossTest : ArmyTest
{
    protected const int Bear = 300;

    protected BossTest()
    {
        CharaSLGAniDataMgr.instance.SetDataTexCnt(Bear, 2);
        CharaSLGAniDataMgr.instance.SetDataMeshCnt(Bear, 3);
        CharaSLGBossMgr.Instance.Init();

        // Bosses are only animated while a camera sees them.
        var camera = new SceneObject("camera").AddComponent<Camera>().Transform;
        (camera.Position, camera.EulerAngles) = (new Vector3(0, 60, 0), new Vector3(90, 0, 0));

        const string model = """
            {
              "components": { "Animator": {} },
              "children": [
                { "name": "skin", "components": { "MeshRenderer": { "sharedMaterials": ["pelt", "pelt"] } } },
                { "name": "Point001" },
                { "name": "sfx", "children": [{ "name": "spark", "components": { "MeshRenderer": { "sharedMaterials": ["pelt"] } } }] }
              ]
            }
            """;
        const string pelt = """{ "shader": "pelt" }""";
        const string shader = "#float _Alpha 1\n#vector _RimColor 1 1 1 1\n#float _RimIntensity 0\n#float _RimFalloff 2\n#fragment\nvoid main() { }";
        foreach (var name in (string[])["mo300", "mo300_2"])
            Pack($"Model/Boss/300/{name}.assetbundle", ("pelt.shader", shader), ("pelt.material", pelt), (name + ".object", model));
        Pack("Model/Boss/300/Materials/300_tex_2.assetbundle", ("300_tex_2.png", OnePixel));
        Pack("Model/Weapon/5/mo5.assetbundle", ("mo5.object", """{ "children": [{ "name": "blade" }] }"""));
        Pack("Model/Shadow/Yingzi_01.assetbundle", ("Yingzi_01.object", "{}"));

        (string, string) Clip(string name, bool loops) => (name + ".clip", $$"""
            { "duration": 0.5, "loops": {{(loops ? "true" : "false")}}, "tracks": { "Point001": { "position": [[0, 0, 0, 0]] } } }
            """);
        Pack("Model/Boss/300/Controller/mc300.assetbundle", Clip("stand", true), Clip("run", true), Clip("attack", false), Clip("die", false),
            ("mc300.controller", """
                {
                  "clips": ["stand", "run", "attack", "die"], "ints": { "trigger": -1 }, "floats": { "speed": 0 },
                  "states": {
                    "stand": { "blend": "run", "weight": "speed", "trigger": 1 },
                    "attack": { "trigger": 2, "next": "stand" },
                    "die": { "trigger": 5 }
                  }
                }
                """));
    }

    private static byte[] OnePixel { get; } = Convert.FromBase64String(
        "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");

    /// <summary>Adds a boss and waits until its model is loaded.</summary>
    internal (CharaSLGBossForce Army, CharaSLGBoss Unit) AddBoss(long uid, int texture = 0)
    {
        var army = (CharaSLGBossForce)Armies.AddBossForce(uid, Bear, texture, 0)!;
        var unit = CharaSLGBossMgr.Instance.GetUnit((ulong)uid * 100)!;
        Until(() => ModelOf(unit) != null);
        return (army, unit);
    }

    internal static SceneObject? ModelOf(CharaSLGBoss unit)
    {
        var animator = AnimatorOf(unit);
        return animator != null ? animator.SceneObject : null;
    }

    internal static Animator? AnimatorOf(CharaSLGBoss unit) => unit.SceneObject.GetInChildren<Animator>(includeInactive: true);
}
