namespace Artwork.Armies;

/// <summary>A type of army.</summary>
/// <param name="Id">The id that scripts use.</param>
/// <param name="Models">The soldiers, in groups with the same model. The first group stands in front.</param>
/// <param name="General">The model of the general.</param>
/// <param name="Spacing">Units between two soldiers in a rank.</param>
/// <param name="Depth">Units between two ranks. The default is <paramref name="Spacing"/>.</param>
/// <param name="Positions">The positions of the soldiers, to the right and forward, if they don't stand in ranks.</param>
internal sealed record ArmyKind(
    int Id, string Name, ArmyKind.SoldierGroup[] Models, int General,
    float Spacing = 1.3f, float? Depth = null, float[][]? Positions = null)
{
    public int Count => Models.Sum(static model => model.Count);

    /// <summary>A number of soldiers with the same model.</summary>
    /// <param name="Files">The width of a marching column in soldiers.</param>
    public sealed record SoldierGroup(
        int Model, [property: System.Text.Json.Serialization.JsonPropertyName("figures")] int Count, int Files = 3);
}
