/// <summary>The type of a resource point: its sub_type.</summary>
internal static class ResourceKind
{
    public const byte Food = 0, Wood = 1, Stone = 2, Iron = 3, Gold = 4;

    /// <summary>Levels start at 1.</summary>
    public const byte MaxLevel = 5;
}
