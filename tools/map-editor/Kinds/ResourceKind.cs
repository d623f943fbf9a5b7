/// <summary>What is won at a resource point: its sub_type.</summary>
internal static class ResourceKind
{
    /// <summary>They have levels from 1 to 5.</summary>
    public const byte Food = 0, Wood = 1, Stone = 2, Iron = 3, Gold = 4;
}
