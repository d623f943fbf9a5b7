namespace GameEngine.CharaSLG;

/// <summary>The small crew: four builders, one of whom walks between two posts.</summary>
public sealed class CharaSLGArchitect7Force : ArchitectForce
{
    private const int FirstBuilder = 0;
    private const int ThirdBuilder = 2;
    private const int TurningBuilder = 3;

    private readonly BuilderPatrol _walkingPatrol = new(
        1, new(new(-0.79f, 0, 0.57f), 0, "skill2"), new(new(-0.43f, 0, 0), 90, "skill"));

    /// <summary>This builder stays in place, but alternates between two types of work.</summary>
    private readonly BuilderPatrol _turningPatrol = new(TurningBuilder, new(default, -180, "skill"), new(default, 90, "skill2"));

    private protected override float[] InitialFacings { get; } = [60, 0, -120, -180];

    private protected override int GetModelId(int index) => base.GetModelId(0);

    private protected override void BeginWork()
    {
        _walkingPatrol.State = PatrolState.Leave;
        _turningPatrol.State = PatrolState.Arrive;
        WorkForever(FirstBuilder, "skill");
        WorkForever(ThirdBuilder, "skill2");
    }

    private protected override void StepWork()
    {
        StepPatrol(_walkingPatrol);
        if (_turningPatrol.State == PatrolState.Leave)
            _turningPatrol.State = PatrolState.Arrive;
        StepPatrol(_turningPatrol);
    }
}
