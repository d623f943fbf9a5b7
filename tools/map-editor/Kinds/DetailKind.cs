/// <summary>Ground decoration: the detail_type of <see cref="GridSceneData.AddDetailObj"/>.</summary>
internal static class DetailKind
{
    public const byte Flowers = 1, Boulders = 2, Grass = 3, Reeds = 5, Undergrowth = 6, DesertPlants = 9;
    public const byte Field = 4, OtherField = 8, Hamlet = 7;

    /// <summary>Kinds are numbered from 1 to this one.</summary>
    public const int Last = DesertPlants;
}
