namespace GameEngine.CharaSLG;

/// <summary>A builder's next action. There is none while the builder is busy walking or working.</summary>
internal enum PatrolState
{
    Leave,
    Arrive,
    Busy,
}
