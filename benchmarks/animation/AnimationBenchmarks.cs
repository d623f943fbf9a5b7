/*
 * Builds 100 skeletons that share one controller, and measures how long it takes to advance them
 * and read the matrices of their bones. The time is taken twice, before and after the blend
 * parameter is raised, and the allocations once in between. Nothing is drawn, so the results cover
 * only the work on the calling thread.
 */
namespace Bench.Animation;

/// <summary>Main thread time for animating skeletons.</summary>
internal static class AnimationBenchmarks
{
    private const int FigureCount = 100;
    private const int BoneCount = 30;
    private const int FrameCount = 30;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var walk = CreateClip("walk", 1);
        var run = CreateClip("run", 0.6f);
        // The indices refer to the lists passed to the controller: clip 1 is "run", and parameter
        // 0 is "speed".
        var state = new ControllerState("walk", 0, BlendClipIndex: 1, BlendParameterIndex: 0, TriggerParameterIndex: -1, TriggerValue: 0, NextStateIndex: -1, FadeTime: 0);
        var controller = new AnimatorController([walk, run], [state], [], [("speed", 0)]);
        var figures = Enumerable.Range(0, FigureCount).Select(_ => CreateFigure(controller)).ToArray();

        Measure.ReportAtMost("animate 100 figures with 30 bones", Measure.Nanoseconds(Animate, 10) / 1e6, "ms", 1);
        Measure.ReportAtMost("animate 100 figures with 30 bones: allocated", Measure.AllocatedBytes(Animate), "bytes", 0);
        // The parameter starts at 0 and stays there for the first two results. From here on it
        // lies halfway, so both clips count.
        foreach (var figure in figures)
            figure.Animator.SetFloat("speed", 0.5f);
        Measure.ReportAtMost("animate 100 figures with two blended clips", Measure.Nanoseconds(Animate, 10) / 1e6, "ms", 1);

        void Animate()
        {
            foreach (var (animator, bones) in figures)
            {
                animator.Advance(0.016f);
                // Reads the matrix of each bone so that the result includes the cost of getting
                // it, for 3,000 bones per call.
                foreach (var bone in bones)
                    _ = bone.LocalToWorld;
            }
        }
    }

    private static (Animator Animator, Transform[] Bones) CreateFigure(AnimatorController controller)
    {
        // A root bone with limbs of three bones.
        var root = new SceneObject("figure");
        var bones = new Transform[BoneCount];
        for (var i = 0; i < BoneCount; i++)
        {
            bones[i] = new SceneObject($"bone{i}").Transform;
            // Bones 1, 4, 7 and so on start a limb at bone 0, and the others continue the previous
            // bone. So 1, 2 and 3 form a chain, and the last limb has just 28 and 29.
            bones[i].SetParent(i == 0 ? root.Transform : i % 3 == 1 ? bones[0] : bones[i - 1]);
        }

        var animator = root.AddComponent<Animator>();
        animator.Controller = controller;
        return (animator, bones);
    }

    private static AnimationClip CreateClip(string name, float seconds)
    {
        // The tracks use the names that CreateFigure gives to the bones. Only bone 0 has
        // positions, while each bone has 30 rotations.
        var tracks = Enumerable.Range(0, BoneCount).Select(bone => new ClipTrack(
            $"bone{bone}",
            bone == 0 ? [.. Enumerable.Range(0, FrameCount).Select(frame => new Vector3(0, MathF.Sin(frame), 0))] : [],
            [.. Enumerable.Range(0, FrameCount).Select(frame => Quaternion.Euler(frame + bone, frame, 0))],
            []));
        return new AnimationClip(name, seconds, loops: true, [.. tracks], []);
    }
}
