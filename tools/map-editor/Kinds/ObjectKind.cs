/// <summary>Map objects: the path_type of <see cref="GridSceneData.AddGridObj"/>.</summary>
internal static class ObjectKind
{
    /// <summary>The shapes and their size on the ground are defined by <see cref="MountainKind"/>.</summary>
    public const byte Mountain = 1;

    /// <summary>The shapes are defined by <see cref="TreeKind"/>.</summary>
    public const byte Trees = 2;
}
