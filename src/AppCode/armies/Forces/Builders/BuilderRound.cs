namespace GameEngine.CharaSLG;

/// <summary>The state of a builder who alternates between two posts.</summary>
/// <param name="index">The builder's index in the crew.</param>
internal sealed class BuilderRound(int index, BuilderPost a, BuilderPost b)
{
    private BuilderPost _other = b;

    public int Index => index;

    public BuilderPost Post { get; private set; } = a;

    public RoundStep Step { get; set; } = RoundStep.Leave;

    public void GoToOther()
    {
        (Post, _other) = (_other, Post);
        Step = RoundStep.Leave;
    }
}
