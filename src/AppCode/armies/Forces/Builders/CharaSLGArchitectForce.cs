namespace GameEngine.CharaSLG;

/// <summary>The large crew: three builders, two soldiers on guard, and a general who walks back and forth.</summary>
public sealed class CharaSLGArchitectForce : ArchitectForce
{
    private const int ThirdBuilder = 2;
    private const int General = 5;

    /// <summary>Ten times per second, a resting general starts to walk with a probability of 1 in this value.</summary>
    private const int RestChance = 30;

    private readonly BuilderPatrol[] _builders =
    [
        new(0, new(new(-0.98f, 0, 0.8f), 50, "skill2"), new(new(-0.25f, 0, 0.15f), 20, "skill2")),
        new(1, new(new(0.33f, 0, 0), 0, "skill2"), new(new(1.25f, 0, 0.8f), -85, "skill2")),
    ];

    private readonly BuilderPatrol _general = new(General, new(new(1.05f, 0, -1.5f), 90, ""), new(new(-0.7f, 0, -1.5f), -90, ""));

    private protected override float[] InitialFacings { get; } = [50, 0, -135, 180, 180, 90];

    private protected override void BeginWork()
    {
        foreach (var round in (ReadOnlySpan<BuilderPatrol>)[.. _builders, _general])
            round.Step = PatrolState.Leave;
        WorkForever(ThirdBuilder, "skill");
    }

    private protected override void StepWork()
    {
        foreach (var round in _builders)
            StepPatrol(round);
        StepGeneral();
    }

    private void StepGeneral()
    {
        if (_general.Step == PatrolState.Leave)
        {
            _general.Step = PatrolState.Busy;
            Walk(General, _general.Post.Point, () => _general.Step = PatrolState.Arrive);
        }
        else if (_general.Step == PatrolState.Arrive)
        {
            Face(General, _general.Post.Facing);
            Stand(General);
            if (Random.Range(0, RestChance) == 1)
                _general.GoToOther();
        }
    }
}
