namespace GameEngine.CharaSLG;

/// <summary>The small crew: four builders, one of whom walks between two posts.</summary>
public sealed class CharaSLGArchitect7Force : ArchitectForce
{
    private const int FirstBuilderIndex = 0;
    private const int ThirdBuilderIndex = 2;
    private const int TurningBuilderIndex = 3;

    private readonly BuilderPatrol _walkingPatrol = new(
        1, new(new(-0.79f, 0, 0.57f), 0, "skill2"), new(new(-0.43f, 0, 0), 90, "skill"));

    /// <summary>This builder stays in place, but alternates between two types of work.</summary>
    private readonly BuilderPatrol _turningPatrol = new(TurningBuilderIndex, new(default, -180, "skill"), new(default, 90, "skill2"));

    private protected override float[] InitialFacings { get; } = [60, 0, -120, -180];

    private protected override int GetModelId(int unitIndex) => base.GetModelId(0);

    private protected override void BeginWork()
    {
        _walkingPatrol.State = PatrolState.Leaving;
        _turningPatrol.State = PatrolState.Arrived;
        LoopWorkClip(FirstBuilderIndex, "skill");
        LoopWorkClip(ThirdBuilderIndex, "skill2");
    }

    private protected override void StepWork()
    {
        StepPatrol(_walkingPatrol);
        if (_turningPatrol.State == PatrolState.Leaving)
            _turningPatrol.State = PatrolState.Arrived;
        StepPatrol(_turningPatrol);
    }
}
