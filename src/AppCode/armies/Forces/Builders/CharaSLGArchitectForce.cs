namespace GameEngine.CharaSLG;

/// <summary>The large crew: three builders, two soldiers on guard, and a general who walks back and forth.</summary>
public sealed class CharaSLGArchitectForce : ArchitectForce
{
    private const int ThirdBuilderIndex = 2;

    /// <summary>In each update (ten per second), a resting general starts to walk with a probability of 1 / <c>WalkOdds</c>.</summary>
    private const int WalkOdds = 30;

    private readonly BuilderPatrol[] _builderPatrols =
    [
        new(0, new(new(-0.98f, 0, 0.8f), 50, "skill2"), new(new(-0.25f, 0, 0.15f), 20, "skill2")),
        new(1, new(new(0.33f, 0, 0), 0, "skill2"), new(new(1.25f, 0, 0.8f), -85, "skill2")),
    ];

    private readonly BuilderPatrol _generalPatrol = new(GeneralIndex, new(new(1.05f, 0, -1.5f), 90, ""), new(new(-0.7f, 0, -1.5f), -90, ""));

    private protected override float[] InitialFacings { get; } = [50, 0, -135, 180, 180, 90];

    private protected override void BeginWork()
    {
        foreach (var patrol in (ReadOnlySpan<BuilderPatrol>)[.. _builderPatrols, _generalPatrol])
            patrol.State = PatrolState.Leaving;
        LoopWorkClip(ThirdBuilderIndex, "skill");
    }

    private protected override void StepWork()
    {
        foreach (var patrol in _builderPatrols)
            StepPatrol(patrol);
        StepGeneral();
    }

    private void StepGeneral()
    {
        if (_generalPatrol.State == PatrolState.Leaving)
        {
            // Repeated in each update, because the army may move or turn in the meantime.
            WalkToPost(_generalPatrol);
        }
        else if (_generalPatrol.State == PatrolState.Arrived)
        {
            SetFacing(GeneralIndex, _generalPatrol.CurrentPost.Facing);
            PlayStandClip(GeneralIndex);
            if (Random.Range(0, WalkOdds) == 1)
                _generalPatrol.SwitchPosts();
        }
    }
}
