namespace Platform.Tests.Animation;

/// <summary>
/// A figure with one arm. The arm is at x = 0 when the figure stands, at x = 10 when it runs, and moves up by 1 in a blow.
/// </summary>
internal sealed class Puppet
{
    private const string StandClip = """{ "duration": 1, "loops": true, "tracks": { "arm": { "position": [[0, 0, 0, 0]] } } }""";
    private const string RunClip = """{ "duration": 1, "loops": true, "tracks": { "arm": { "position": [[0, 10, 0, 0]] } } }""";
    private const string BlowClip = """
        { "duration": 1, "tracks": { "arm": { "position": [[0, 0, 0, 0], [1, 0, 1, 0]] } },
          "events": [{ "time": 0.9, "method": "Hit" }] }
        """;
    private const string Controller = """
        { "clips": ["stand", "run", "blow"], "ints": { "trigger": -1 }, "floats": { "speed": 0 },
          "states": { "stand": { "blend": "run", "weight": "speed", "trigger": 1 }, "blow": { "trigger": 2, "fade": 0.25 },
                      "parry": { "clip": "blow", "trigger": 3, "next": "stand", "fade": 0 } } }
        """;

    public Puppet(bool isActive = true)
    {
        var bundle = Bundle.Open(TestBundle.Pack("puppet",
            ("stand.clip", StandClip), ("run.clip", RunClip), ("blow.clip", BlowClip), ("man.controller", Controller)), "puppet")!;
        Controls = bundle.Load<AnimatorController>("man")!;
        var body = new SceneObject("body");
        Arm = new SceneObject("arm").Transform;
        Arm.SetParent(body.Transform);
        Arm.SceneObject.AddComponent<MeshRenderer>();
        body.SetActive(isActive);
        Animator = body.AddComponent<Animator>();
        Animator.Controller = Controls;
    }

    public AnimatorController Controls { get; }

    public Animator Animator { get; }

    public Transform Arm { get; }
}
