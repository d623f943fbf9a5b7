namespace GameEngine.CharaSLG;

/// <summary>The state of a builder who alternates between two posts.</summary>
internal sealed class BuilderPatrol(int builderIndex, BuilderPost firstPost, BuilderPost secondPost)
{
    private BuilderPost _otherPost = secondPost;

    public int BuilderIndex => builderIndex;

    public BuilderPost CurrentPost { get; private set; } = firstPost;

    public PatrolState State { get; set; } = PatrolState.Leaving;

    public void SwitchPosts()
    {
        (CurrentPost, _otherPost) = (_otherPost, CurrentPost);
        State = PatrolState.Leaving;
    }
}

/// <summary>A position where a builder works.</summary>
/// <param name="LocalPosition">In the army's local space.</param>
/// <param name="Facing">The direction in degrees, relative to the army's.</param>
internal readonly record struct BuilderPost(Vector3 LocalPosition, float Facing, string ClipName);

/// <summary>The state of a <see cref="BuilderPatrol"/>. While it is busy, the builder is walking or working.</summary>
internal enum PatrolState
{
    Leaving,
    Arrived,
    Busy,
}
