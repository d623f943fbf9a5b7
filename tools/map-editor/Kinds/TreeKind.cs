/// <summary>Groups of trees. Woods are about three map squares wide, groves half as wide.</summary>
internal static class TreeKind
{
    public const byte LeafGrove = 1, FirGrove = 2, Birches = 8, Palms = 9, Cypresses = 10;
    public const byte OldTree = 4, Bushes = 5, DryTrees = 6;

    /// <summary>Variants with different shapes, so neighboring woods don't look the same.</summary>
    public const byte LeafWood = 3, SecondLeafWood = 12, ThirdLeafWood = 13;
    public const byte FirWood = 7, SecondFirWood = 14;
    public const byte MixedWood = 11, SecondMixedWood = 15, ThirdMixedWood = 16;

    /// <summary>Kinds are numbered from 1 to this one.</summary>
    public const int Last = ThirdMixedWood;
}
