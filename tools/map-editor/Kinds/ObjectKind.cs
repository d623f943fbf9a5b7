/// <summary>What <see cref="GridSceneData.AddGridObj"/> puts on the land: its path_type.</summary>
internal static class ObjectKind
{
    /// <summary>Their kinds and the ground that they take are those of <see cref="MountainKind"/>.</summary>
    public const byte Mountain = 1;

    /// <summary>Their kinds are those of <see cref="TreeKind"/>.</summary>
    public const byte Trees = 2;
}
