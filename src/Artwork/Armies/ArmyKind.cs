namespace Artwork.Armies;

/// <summary>One kind of army.</summary>
/// <param name="Id">By which the scripts name it.</param>
/// <param name="Models">The figures, those of the first model in front.</param>
/// <param name="General">The model of the general who may lead it.</param>
/// <param name="Space">Units between two figures of a rank.</param>
/// <param name="Depth">Units between two ranks; left out, the same.</param>
/// <param name="Places">Where each figure stands, to the right and forward, in place of ranks.</param>
internal sealed record ArmyKind(
    int Id, string Name, ArmyKind.Figures[] Models, int General, float Space = 1.3f, float? Depth = null, float[][]? Places = null)
{
    public int Count => Models.Sum(static model => model.Count);

    /// <summary>So many figures of one model.</summary>
    /// <param name="Files">How many walk side by side in a column.</param>
    public sealed record Figures(
        int Model, [property: System.Text.Json.Serialization.JsonPropertyName("figures")] int Count, int Files = 3);
}
