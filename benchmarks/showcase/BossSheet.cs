/*
 * Lines up copies of one boss in three rows, each frozen at a chosen moment of an animation, so
 * that the rendered image does not depend on the frame in which it is taken.
 */
namespace Bench.Showcase;

/// <summary>Shows a boss several times: in poses of one animation, from all sides, and as small as on the map.</summary>
internal static class BossSheet
{
    private const int PoseCount = 6;
    private const int SideCount = 5;

    public static void Build(string model, string state)
    {
        // Subtracting half of the last index centers the row: x runs from -7.75 to 7.75. The time
        // runs from 0 to 0.99 and stays below 1, the end of the animation.
        for (var i = 0; i < PoseCount; i++)
            Add(model, state, new Vector3((i - (PoseCount - 1) / 2f) * 3.1f, 0, 4), 205, i / (PoseCount - 1f) * 0.99f, 1);
        for (var i = 0; i < SideCount; i++)
            Add(model, state, new Vector3((i - (SideCount - 1) / 2f) * 2.9f, 0, -2.5f), 180 - i * 360 / SideCount, 0, 1);
        for (var i = 0; i < 12; i++)
            Add(model, state, new Vector3((i - 5.5f) * 0.8f, 0, -6.5f), i * 30, i / 12f, 0.2f);
    }

    private static void Add(string model, string state, Vector3 position, float rotation, float time, float scale)
    {
        var boss = Showcase.Load<SceneObject>($"Model/Boss/{model}/mo{model}:mo{model}").Instantiate();
        (boss.Transform.Position, boss.Transform.EulerAngles) = (position, new Vector3(0, rotation, 0));
        boss.Transform.LocalScale = new Vector3(scale);
        var animator = boss.GetComponent<Animator>()!;
        animator.Controller = Showcase.Load<AnimatorController>($"Model/Boss/{model}/Controller/mc{model}:mc{model}");
        animator.SetFloat("speed", state == "run" ? 1 : 0);
        // Running is not a state of its own here: it is "stand" with the parameter "speed" at 1.
        animator.Play(state == "run" ? "stand" : state, time);
        animator.Speed = 0;
        Showcase.Load<SceneObject>("Model/Weapon/1/mo1:mo1").Instantiate(parent: boss.Transform.Find("Point001"));
    }
}
