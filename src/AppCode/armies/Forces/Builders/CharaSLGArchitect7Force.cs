namespace GameEngine.CharaSLG;

/// <summary>The small crew: four builders, one of whom walks between two posts.</summary>
public sealed class CharaSLGArchitect7Force : ArchitectForce
{
    private const int First = 0;
    private const int Third = 2;
    private const int Turning = 3;

    private readonly BuilderPatrol _walker = new(
        1, new(new(-0.79f, 0, 0.57f), 0, "skill2"), new(new(-0.43f, 0, 0), 90, "skill"));

    /// <summary>This builder stays in place, but alternates between two types of work.</summary>
    private readonly BuilderPatrol _turning = new(Turning, new(default, -180, "skill"), new(default, 90, "skill2"));

    private protected override float[] InitialFacings { get; } = [60, 0, -120, -180];

    private protected override int ModelOf(int index) => base.ModelOf(0);

    private protected override void BeginWork()
    {
        _walker.Step = PatrolState.Leave;
        _turning.Step = PatrolState.Arrive;
        WorkForever(First, "skill");
        WorkForever(Third, "skill2");
    }

    private protected override void StepWork()
    {
        StepPatrol(_walker);
        if (_turning.Step == PatrolState.Leave)
            _turning.Step = PatrolState.Arrive;
        StepPatrol(_turning);
    }
}
