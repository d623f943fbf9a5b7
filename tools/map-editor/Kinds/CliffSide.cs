/// <summary>The side of a cliff with the high ground: the dir_type of <see cref="GridSceneData.SetCliff"/>.</summary>
internal static class CliffSide
{
    public const int SouthWest = 0, West = 1, NorthWest = 2, North = 3, NorthEast = 4, East = 5, SouthEast = 6, South = 7;
}
