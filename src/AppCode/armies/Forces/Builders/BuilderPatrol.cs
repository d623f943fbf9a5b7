namespace GameEngine.CharaSLG;

/// <summary>The state of a builder who alternates between two posts.</summary>
/// <param name="index">The builder's index in the crew.</param>
internal sealed class BuilderPatrol(int index, BuilderPost firstPost, BuilderPost secondPost)
{
    private BuilderPost _otherPost = secondPost;

    public int BuilderIndex => index;

    public BuilderPost CurrentPost { get; private set; } = firstPost;

    public PatrolState State { get; set; } = PatrolState.Leave;

    public void SwitchPosts()
    {
        (CurrentPost, _otherPost) = (_otherPost, CurrentPost);
        State = PatrolState.Leave;
    }
}

/// <summary>A position where a builder works.</summary>
/// <param name="Point">The position in the army's local space.</param>
/// <param name="Facing">The direction in degrees, relative to the army's.</param>
/// <param name="Clip">The clip that the builder plays there.</param>
internal readonly record struct BuilderPost(Vector3 Point, float Facing, string Clip);

/// <summary>A builder's next action. There is none while the builder is busy walking or working.</summary>
internal enum PatrolState
{
    Leave,
    Arrive,
    Busy,
}
